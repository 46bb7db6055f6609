-- Tells the heroes' records which states come and go. The own hero is in a fight from the first blow that he takes until nobody strikes any more;
-- of others the server says so, and only their posture shows it. A creature that can't be seen is only haze.
local Routines = require 'Mox/Utils/Routines'
local Kind = Jq.Game.EntityType
local Data, Fight, Clock = Mox.Engine.GameDataMgr.Instance, Mox.Engine.FightManager, Engine.Clock

local FIGHTING, INVISIBLE = 8, 22
local HAZE = 1611
-- Seconds of quiet that end a fight, so that it doesn't flicker.
local CALM = 2

local M = { WATCHING = 37 }

local function note(unit, state, on)
  local states, record = {}, unit.ClientData
  for i = 0, record.States.Length - 1 do
    if record.States[i] ~= state then states[#states + 1] = record.States[i] end
  end
  if on then states[#states + 1] = state end
  record.States = states
end

-- For the own hero. He strikes when the player says so, and not because there is a fight.
function M.Set(state, on)
  local me = Data.myPlayerUnit
  if not me or me.ClientData:HasState(state) == on then return end
  note(me, state, on)
  local strikes = me.State.OpenNormalAttack
  if on then me.ClientData:OnStateAdd(state) else me.ClientData:OnStateRemove(state) end
  me.State.OpenNormalAttack = strikes
end

-- True when the server has said something new about it.
local function hasChanged(unit, state)
  local on = unit.StateMachine:HasState(state)
  if on == unit.ClientData:HasState(state) then return false end
  note(unit, state, on)
  return true
end

local function hazeOf(creature)
  local haze = Jq.Game.BuffViewData.New()
  haze.Id, haze.ReleaserId, haze.ExpireTime = HAZE, creature.Pid, Data:GetClientSeconds() + Config.Buff[HAZE].Duration
  return { haze }
end

local function hide(creature)
  creature.ClientData:OnStateAdd(INVISIBLE)
  if Data.AutoCheckLockUnitId == creature.Pid then Data.AutoCheckLockUnitId = 0 end
  if creature.hudController then creature.hudController:SetActive(false) end
  Fight.AddBuffList(creature.Pid, hazeOf(creature))
end

local function show(creature)
  creature.ClientData:OnStateRemove(INVISIBLE)
  if creature.hudController then creature.hudController:SetActive(not creature.IsDead) end
  Fight.RemoveBuffList(creature.Pid, hazeOf(creature))
end

local function followOthers()
  local units = Data.playerUnits:GetUnits()
  for i = 0, units.Count - 1 do
    local unit = units[i]
    local kind = unit.Pid ~= Data.myId and unit.CanUseRes and unit.ClientData.Type
    if kind == Kind.Player and not unit.IsDead and hasChanged(unit, FIGHTING) then
      if unit.ClientData:HasState(FIGHTING) then unit.AnimationControl:EnterSkillGroup() else unit.AnimationControl:LeaveSkillGroup(false) end
    elseif kind == Kind.Enemy and hasChanged(unit, INVISIBLE) then
      if unit.ClientData:HasState(INVISIBLE) then hide(unit) else show(unit) end
    end
  end
end

Routines.InEveryPlace(function()
  local lastThreat = -CALM
  while true do
    local me = Data.myPlayerUnit
    if Fight.IsHeroThreatened or Fight.HasJustStruck and me and me.ClientData:HasState(FIGHTING) then lastThreat = Clock.Time end
    -- The dead stay as they fell.
    if me and me.CanUseRes and not me.IsDead then M.Set(FIGHTING, Clock.Time - lastThreat < CALM) end
    followOthers()
    Routines.Wait(0.2)
  end
end)

return M
