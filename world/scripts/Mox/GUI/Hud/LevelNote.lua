-- Tips, and the number of the current wave of enemies, which a scripted level shows until it
-- removes them. One copy is at the top of the screen, the other on the left, below the goal.
local Follower = require 'Mox/GUI/Hud/Follower'

local M = require('Mox/GUI/Engine/Piece').Define()
local copies = setmetatable({}, { __mode = 'k' })
local notes, card = {}, nil

local function refresh()
  for copy in pairs(copies) do
    if Engine.Life.Alive(copy.view.go) then copy:Refresh(copy.view) end
  end
end

-- "what" is 'Wave' or, for a tip, the region where it appears: 'Top' or 'Goal'. Without a text, that region is cleared.
function M.Tell(what, text)
  notes[what] = text
  refresh()
end

-- Shows a text "height" metres above a place, until another one replaces it or the returned card is destroyed.
function M.TellAt(place, height, text)
  if card then card:Destroy() end
  card = Follower.New('UnitPlate', place, function(view)
    view:Show('Name', false)
    view:Show('Bar', false)
    view:Component('', Mox.GUI.HUD.TargetPosition).targetHeight = height
    view:Text('Speech/Text', text)
    view:Component('Speech', Engine.Sprite).Height = view:Component('Speech/Text', Engine.Label).Height + 22
    view:Show('Speech', true)
  end)
  return card
end

require('Mox/Manager/PlaceChange').Clears(function()
  notes = {}
  refresh()
  if card then card:Destroy() end
end)

function M:Build(view)
  copies[self] = true
  self.region = view.go.transform.Parent.Name
end

function M:Refresh(view)
  local tip, wave = notes[self.region], self.region == 'Top' and notes.Wave
  view:Show('', tip or wave)
  view:Show('Wave', wave)
  view:Text('Wave', wave or '')
  view:Show('Tip', tip)
  view:Text('Tip', tip or '')
end

return M
