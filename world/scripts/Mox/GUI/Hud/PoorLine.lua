-- A line on which the game can't answer as it should. The client asks the server once a second; 999 stands for no answer yet.
local Events = require 'Mox/Generated/EventConstants'
local Poor, None = 250, 999
local OwnServers = { localhost = true, ['127.0.0.1'] = true, ['::1'] = true }

local M = require('Mox/GUI/Engine/Piece').Define()

-- One slow answer is nothing to speak of. The way to a server on this machine is never slow, only the machine.
function M:Build()
  self.inARow, self.delay = 0, 0
  self:Listen(Events.MESSAGE_REFRESH_PING, function(message)
    self.delay = message.Body
    self.inARow = self.delay >= (OwnServers[Mox.Engine.GameDataMgr.Instance.loginIP] and None or Poor) and self.inARow + 1 or 0
    self:Refresh(self.view)
  end)
end

function M:Refresh(view)
  view:Show('', self.inARow > 1)
  view:Text('Delay', self.delay >= None and T'The server takes long to answer' or T('Slow line: %d ms', self.delay))
end

return M
