-- The potion that traps the creatures around the hero in a whirlwind. If the server moves the creatures, it also holds them, and this script only shows it.
local Routines = require 'Mox/Utils/Routines'
local FightManager = Mox.Engine.FightManager

local Flask, Whirled, Frozen = 1532, 5301, 5302
local Reach = 5   -- how far the whirlwind reaches, in metres

local function hold(unit, hero)
  local buff = Jq.Game.BuffViewData.New()
  -- Creatures that can't be lifted are frozen instead.
  buff.Id, buff.ReleaserId = Config.Enemy[unit.ClientData.SubType].ImmuneFly and Frozen or Whirled, hero.Pid
  buff.ExpireTime = Data:GetClientSeconds() + Config.Buff[buff.Id].Duration
  FightManager.AddBuffList(unit.Pid, { buff })
  Routines.Wait(Config.Buff[buff.Id].Duration)
  if not unit.IsDestroy then FightManager.RefreshBuffList(unit.Pid, {}) end
end

Messages.AddMessageListener(Events.MESSAGE_CD_ITEM_START, function(message)
  local hero = Data.myPlayerUnit
  if message.Body ~= Flask or not hero then return end
  local units = Data.playerUnits:GetUnits()
  for i = 0, #units - 1 do
    local unit = units[i]
    if unit.ClientData.Type == Jq.Game.EntityType.Enemy and not unit.IsDead and Engine.Vector3.Distance(unit.LocalPosition, hero.LocalPosition) <= Reach then
      Routines.Start(function() hold(unit, hero) end)
    end
  end
end)
