-- Of several places it names the one whose light goes out first.
local Events = require 'Mox/Generated/EventConstants'
local View = require 'Mox/GUI/Engine/View'
local GameDataMgr, PickBodyMgr = Mox.Engine.GameDataMgr, Mox.Manager.PickBodyMgr

local M = require('Mox/GUI/Engine/Piece').Define()

local function window(raid) return raid and PickBodyMgr.Instance:GetPickBodyDataByRaidId(raid) end

function M:Build(view)
  self:Listen(Events.MESSAGE_PICK_BODY_COUNT_DOWN, function(message)
    if not window(self.raid) or window(message.Body).endTime < window(self.raid).endTime then self.raid = message.Body end
    self:Refresh(view)
  end)
  self:Listen(Events.MESSAGE_PICK_BODY_DELETE, function(message)
    if message.Body == self.raid then self.raid = nil end
    self:Refresh(view)
  end)
end

function M:Refresh(view)
  view:Show('', window(self.raid))
  if not window(self.raid) then return end
  local left = math.max(0, window(self.raid).endTime - math.floor(GameDataMgr.Instance:GetClientSeconds()))
  view:Text('Text', T('Your things in %s are safe for %s', View.Say(Config.Raid[self.raid].Name), left < 3600 and View.Minutes(left) or Mox.Utils.TimeUtils.GetTimeDesc(left)))
end

return M
