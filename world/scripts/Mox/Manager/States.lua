-- Tells the heroes' records which states come and go. The own hero is in a fight as long as somebody is after him;
-- of others the server says so, and only their posture shows it.
local Routines = require 'Mox/Utils/Routines'
local Data, Fight, Clock = Mox.Engine.GameDataMgr.Instance, Mox.Engine.FightManager, Engine.Clock

local FIGHTING = 8
-- Seconds of quiet that end a fight, so that it doesn't flicker.
local CALM = 2

local M = { WATCHING = 37 }

local function note(hero, state, on)
  local states, record = {}, hero.ClientData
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

local function followOthers()
  local units = Data.playerUnits:GetUnits()
  for i = 0, units.Count - 1 do
    local hero = units[i]
    if hero.ClientData.Type == Jq.Game.EntityType.Player and hero.Pid ~= Data.myId and hero.CanUseRes and not hero.IsDead then
      local fights = hero.StateMachine:HasState(FIGHTING)
      if fights ~= hero.ClientData:HasState(FIGHTING) then
        note(hero, FIGHTING, fights)
        if fights then hero.AnimationControl:EnterSkillGroup() else hero.AnimationControl:LeaveSkillGroup(false) end
      end
    end
  end
end

Routines.InEveryPlace(function()
  local lastThreat = -CALM
  while true do
    local me = Data.myPlayerUnit
    if Fight.IsHeroThreatened then lastThreat = Clock.Time end
    -- The dead stay as they fell.
    if me and me.CanUseRes and not me.IsDead then M.Set(FIGHTING, Clock.Time - lastThreat < CALM) end
    followOthers()
    Routines.Wait(0.2)
  end
end)

return M
