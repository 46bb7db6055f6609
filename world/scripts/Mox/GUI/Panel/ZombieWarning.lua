-- Warns of zombies on their way to the player's home. The client passes a list whose first place is empty, followed by the warning and the advice.
local View = require 'Mox/GUI/Engine/View'

local Seconds = 8   -- then the panel closes, since it covers part of the fight

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open(data)
  self.view:Text('Window/Title', View.Say(data[1]))
  self.view:Text('Window/Text', View.Say(data[2]))
  self:CloseAfter(Seconds)
end

return M
