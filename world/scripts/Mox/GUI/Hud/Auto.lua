-- "Auto" lets the hero fight and gather by himself, until the player takes the stick.
local Events = require 'Mox/Generated/EventConstants'
local GameDataMgr = Mox.Engine.GameDataMgr

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Click('', function() GameDataMgr.Instance:SendServerToChangeAutoState() end)
  -- The event comes before the flag changes.
  self:Listen(Events.MESSAGE_AUTO_STATE_REFRESH, function(message) self:Light(message.Body) end)
end

function M:Light(isOn)
  self.view:Sprite('Back', isOn and 'RoundAccent' or 'RoundButton')
  self.view:Text('Label', 'Auto')
end

function M:Refresh(view)
  local raid = Config.Raid[GameDataMgr.Instance.CurrentRaidId]
  view:Show('', raid and raid.Auto ~= 0)
  self:Light(GameDataMgr.Instance.IsInAuto)
end

return M
