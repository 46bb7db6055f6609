-- Shows how long the server takes to answer.
local Good, Fair, None = 100, 250, 999

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Text('Delay', '…')
  self:Listen(Events.MESSAGE_REFRESH_PING, function(message)
    local delay = message.Body
    local word = delay < Good and T'good' or delay < Fair and T'fair' or T'poor'
    view:Text('Delay', delay >= None and T'no answer' or T('%s, %d ms', word, delay), delay < Fair and 'text' or 'bad')
  end)
end

return M
