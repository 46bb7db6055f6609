-- Lines that someone nearby calls out to the hero: rows of the table Dialog. Each is heard once per visit to a place.
local Items = require 'Mox/GUI/Items'
local Routines = require 'Mox/Utils/Routines'
local Guide, NearbyDialogPanel = Mox.Controller.GuideController, Mox.GUI.NearbyDialogPanel

local onArrival = { [12700019] = 52401, [12705201] = 52402 }   -- by the guide's step: what the hero hears on arrival about the enemy he has come for
local onApproach = {                                           -- heard when the hero gets this close to an enemy; a warning is only for heroes below that enemy's level
  { kind = 10702005, within = 11, isWarning = true, dialog = 52502 },
  { kind = 10702005, within = 6, dialog = 52501 },
}
local TitleSeconds = 3                                         -- how long the name of the place is shown first

local M = {}
local arrival, said = nil, {}   -- the task that is waiting to give the advice, and the calls already heard here

function M.Say(dialog) Messages.SendMessage(Events.DIALOG_CHAT, dialog) end

local function living(kind)
  local enemy = Data:GetEnemyByCfgId(kind)
  return enemy and enemy.CanUseRes and not enemy.IsDead and enemy
end

local function isDue(call)
  local hero, enemy = Data.myPlayerUnit, living(call.kind)
  return hero and enemy and hero.CanUseRes and NearbyDialogPanel.MayShow
    and Engine.Vector3.Distance(hero.LocalPosition, enemy.LocalPosition) < call.within
    and not (call.isWarning and Items.Hero().level >= Config.Enemy[call.kind].Level)
end

local function advise()
  Routines.Wait(TitleSeconds)
  Routines.WaitFor(function() return NearbyDialogPanel.MayShow end)
  local step = Guide.Instance:GetCurrentGuideData()
  local advice, row = step and onArrival[step.guideConfigId], step and Config.Guide[step.guideConfigId]
  if advice and row.TriggerRaidId == Data.CurrentRaidId and living(row.GuideArrowPara) then M.Say(advice) end
end

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  Routines.Stop(arrival)
  arrival, said = Routines.Start(advise), {}
end)

Messages.AddMessageListener(Events.ON_MY_PLAYER_MOVE, function()
  for _, call in ipairs(onApproach) do
    if not said[call] and isDue(call) then
      said[call] = true
      M.Say(call.dialog)
    end
  end
end)

return M
