-- "Auto" lets the hero fight and gather by himself, until the player moves him with the stick.
local Items = require 'Mox/GUI/Items'
local View = require 'Mox/GUI/Engine/View'
local Fight, Clock = Mox.Engine.FightManager, Engine.Clock

local Idle, ReadSeconds = 3, 8   -- seconds until the hero counts as waiting, and seconds for which the reason shows, since it covers part of the game

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Click('', function() Data:SendServerToChangeAutoState() end)
  view:Component('', Mox.GUI.MayRefuse).Refuses = function() return Data:RefusesAuto() end
  -- The message has the new state, since it is sent before the client's own flag changes.
  self:Listen(Events.MESSAGE_AUTO_STATE_REFRESH, function(message) self:Light(message.Body) end)
  self:Listen(Events.MESSAGE_RESET_COMMON_BAG_CELL, function() self:MindBag(Data.IsInAuto) end)
end

function M:IsBusy(me)
  return not me.Stands or not me.State:CanMove(false) or me.State:InSkill() or Mox.Manager.GatherMgr.Instance.GatherCDTime > 0 or Fight.IsInFight
end

function M:Update()
  local me = Data.IsInAuto and Data.myPlayerUnit
  if not me or me.IsDead then return end
  if self:IsBusy(me) then
    self.busyAt = Clock.Time
    self:Wait(false)
  end
  local idle = Clock.Time - (self.busyAt or 0)
  if idle < Idle then return end
  self:Wait(true)
  if idle > Idle + ReadSeconds then self.view:Show('Why', false) end
end

-- While there is nothing to gather, the hero waits for plants to regrow and for enemies. A note beside the button says so.
function M:Wait(waits)
  if self.waits == waits then return end
  self.waits = waits
  self.view:Text('Label', waits and T'Idle' or T'Auto')
  self.view:Show('Why', waits)
  local owner = Mox.Manager.WorldMapMgr.Instance:GetNeighborName(Data.CurrentRaidId)
  if owner ~= '' then return self.view:Plain('Why/Reason', T('This all belongs to %s: Auto only fights nearby enemies.', owner)) end
  local tool = Mox.Manager.GatherMgr.Instance.MissingToolHere
  self.view:Text('Why/Reason', self.isFull and T'Your bag is full: Auto only fights nearby enemies.' or self.isTight and T'Your bag is nearly full: Auto only fights nearby enemies.'
    or tool ~= 0 and T('To gather the rest, Auto needs: %s', View.Say(Config.Item[tool].Name))
    or T'Auto can\'t find anything to gather right now. It leaves herbs to you and only fights nearby enemies.')
end

-- With a full bag, the hero leaves things on the ground and would seem to be stuck, so the player is told why.
function M:MindBag(isOn)
  local taken, room = 0, 1
  if isOn and Items.Hero() then taken, room = Items.Room() end
  local isFull, isTight = taken >= room, isOn and Mox.Game.PlayerItemManager.Instance.IsNearlyFull
  if isFull and not self.isFull then Items.Tell(T'Your bag is full: Auto only gathers what still fits.')
  elseif isTight and not self.isTight then Items.Tell(T'Your bag is nearly full: Auto skips what you have plenty of.') end
  self.isFull, self.isTight = isFull, isTight
end

function M:Light(isOn)
  self.busyAt, self.waits = Clock.Time, nil
  self.view:Sprite('Back', isOn and 'RoundAccent' or 'RoundButton')
  self:Wait(false)
  self:MindBag(isOn)
end

function M:Refresh(view)
  local raid = Config.Raid[Data.CurrentRaidId]
  view:Show('', raid and raid.Auto ~= 0)
  self:Light(Data.IsInAuto)
end

return M
