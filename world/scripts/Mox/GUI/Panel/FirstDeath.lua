-- Explains death to the player when he dies for the first time. The client passes true if he starved, false if he was killed.
local View = require 'Mox/GUI/Engine/View'
local GameConfig = Jq.ConfigGen.GameConfig

local Seconds = 15

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open(hasStarved)
  self.view:Text('Window/Title', View.Say(hasStarved and GameConfig.NewbieStarvedRewardLang1 or GameConfig.NewbieKilledRewardLang1))
  self.view:Text('Window/Text', View.Say(hasStarved and GameConfig.NewbieStarvedRewardLang2 or GameConfig.NewbieKilledRewardLang2))
  self:CloseAfter(Seconds)
end

return M
