-- Shows the name of a level that the player has completed.
local View = require 'Mox/GUI/Engine/View'

local Seconds, Through = 3.6, 5100001

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open()
  self.view:Text('Card/Place', View.Say(Through, View.Say(Config.Raid[Data.CurrentRaidId].Name)))
  self:CloseAfter(Seconds)
end

return M
