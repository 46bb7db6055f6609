-- Shows a row of the table Message at the top or on the left of the screen, until another such event hides it.
local LevelNote = require 'Mox/GUI/Hud/LevelNote'
local Say = require('Mox/GUI/Engine/View').Say
local Regions, Hide = { [0] = 'Top', [1] = 'Goal' }, 1

return Event.Define(function(data)
  LevelNote.Tell(Regions[data.position], data.state ~= Hide and Say(Config.Message[data.contentId].Content) or nil)
end, 'lasts')
