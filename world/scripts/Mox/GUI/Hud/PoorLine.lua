-- Warns of a connection that is too slow for the game. The client measures it once a second; 999 means that there is no answer yet.
local Poor, None = 250, 999
local OwnServers = { localhost = true, ['127.0.0.1'] = true, ['::1'] = true }

local M = require('Mox/GUI/Engine/Piece').Define()

-- It takes several slow answers in a row. A server on this machine is left out: if that one is slow, the connection isn't to blame.
function M:Build()
  self.inARow, self.delay = 0, 0
  self:Listen(Events.MESSAGE_REFRESH_PING, function(message)
    self.delay = message.Body
    self.inARow = self.delay >= (OwnServers[Data.loginIP] and None or Poor) and self.inARow + 1 or 0
    self:Refresh(self.view)
  end)
end

function M:Refresh(view)
  view:Show('', self.inARow > 1)
  view:Text('Delay', self.delay >= None and T'The server is slow to answer' or T('High ping: %d ms', self.delay))
end

return M
