-- Folds the mini-map away and back out, remembers that setting, and opens the map of the whole place.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Prefs = Engine.Prefs

local Folded = 'miniMapFolded'

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  local function switch() Messages.SendMessage(Events.SWITCH_MINI_MAP) end
  view:Click('Fold', switch)
  view:Click('Unfold', switch)
  view:Click('Land', function() Messages.SendMessage(Events.OPEN_BIG_MAP) end)
  self:Listen(Events.SWITCH_MINI_MAP, function()
    Prefs.SetInt(Folded, Prefs.GetInt(Folded, 0) == 0 and 1 or 0)
    self:Refresh(view)
  end)
  self:Listen(Events.OPEN_BIG_MAP, function() PanelMgr.CheckShow(Mox.GUI.PanelId.MINI_MAP_VIEW) end)
end

function M:Refresh(view)
  local isFolded = Prefs.GetInt(Folded, 0) == 1
  view:Show('Land', not isFolded)
  view:Show('Unfold', isFolded)
end

return M
