-- "Auto" lets the hero fight and gather by himself, until the player takes the stick.
local Events = require 'Mox/Generated/EventConstants'
local Items = require 'Mox/GUI/Items'
local GameDataMgr = Mox.Engine.GameDataMgr

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Click('', function() GameDataMgr.Instance:SendServerToChangeAutoState() end)
  -- The event comes before the flag changes.
  self:Listen(Events.MESSAGE_AUTO_STATE_REFRESH, function(message) self:Light(message.Body) end)
  self:Listen(Events.MESSAGE_RESET_COMMON_BAG_CELL, function() self:MindBag(GameDataMgr.Instance.IsInAuto) end)
end

-- He passes over what has no room without a word, and would seem stuck.
function M:MindBag(isOn)
  local taken, room = 0, 1
  if isOn and Items.Hero() then taken, room = Items.Room() end
  if taken >= room and not self.isFull then Items.Tell(T'Your bag is full: Auto gathers only what still fits.') end
  self.isFull = taken >= room
end

function M:Light(isOn)
  self.view:Sprite('Back', isOn and 'RoundAccent' or 'RoundButton')
  self.view:Text('Label', T'Auto')
  self:MindBag(isOn)
end

function M:Refresh(view)
  local raid = Config.Raid[GameDataMgr.Instance.CurrentRaidId]
  view:Show('', raid and raid.Auto ~= 0)
  self:Light(GameDataMgr.Instance.IsInAuto)
end

return M
