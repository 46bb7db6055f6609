-- Counts down until everyone has to leave the place. The server announces that time during the round's last minute.
local View = require 'Mox/GUI/Engine/View'

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  self:Listen(Events.MESSAGE_ROUND_ENDS, function(message)
    self.place, self.endsAt = Data.CurrentRaidId, message.Body
    self:Refresh(view)
  end)
end

function M:Refresh(view)
  local left = self.place == Data.CurrentRaidId and self.endsAt - math.floor(Data:GetClientSeconds()) or 0
  view:Show('', left > 0)
  view:Text('Text', T('Everyone has to leave in %s', View.Minutes(math.max(0, left))))
end

function M:Update() self:Refresh(self.view) end

return M
