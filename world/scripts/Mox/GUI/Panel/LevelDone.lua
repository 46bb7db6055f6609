-- Shows the name of a level that the player has completed or lost.
local View = require 'Mox/GUI/Engine/View'

local Seconds, Through, Lost = 3.6, 5100001, 5100002

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open(isLost)
  self.view:Text('Card/Place', View.Say(isLost and Lost or Through, View.Say(Config.Raid[Data.CurrentRaidId].Name)))
  self.view:Show('Card/Seal', not isLost)
  self:CloseAfter(Seconds)
end

return M
