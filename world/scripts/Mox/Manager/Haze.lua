-- A creature that can't be seen is only haze.
local Routines = require 'Mox/Utils/Routines'
local Data, Fight = Mox.Engine.GameDataMgr.Instance, Mox.Engine.FightManager

local INVISIBLE, HAZE = 22, 1611

local function hazeOf(creature)
  local haze = Jq.Game.BuffViewData.New()
  haze.Id, haze.ReleaserId, haze.ExpireTime = HAZE, creature.Pid, Data:GetClientSeconds() + Config.Buff[HAZE].Duration
  return { haze }
end

local function hide(creature)
  creature.ClientData:SetState(INVISIBLE, true)
  if Data.AutoCheckLockUnitId == creature.Pid then Data.AutoCheckLockUnitId = 0 end
  if creature.hudController then creature.hudController:SetActive(false) end
  Fight.AddBuffList(creature.Pid, hazeOf(creature))
end

local function show(creature)
  creature.ClientData:SetState(INVISIBLE, false)
  if creature.hudController then creature.hudController:SetActive(not creature.IsDead) end
  Fight.RemoveBuffList(creature.Pid, hazeOf(creature))
end

Routines.InEveryPlace(function()
  while true do
    local units = Data.playerUnits:GetUnits()
    for i = 0, units.Count - 1 do
      local unit = units[i]
      if unit.CanUseRes and unit.ClientData.Type == Jq.Game.EntityType.Enemy then
        local isHidden = unit.StateMachine:HasState(INVISIBLE)
        if isHidden ~= unit.ClientData:HasState(INVISIBLE) then (isHidden and hide or show)(unit) end
      end
    end
    Routines.Wait(0.2)
  end
end)
