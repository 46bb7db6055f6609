-- The base for advice about something that the player lacks and could make: local M = RecipeAdvice.Define(). It leads to the recipe, and closes once he has
-- the thing.
-- Such a script names the thing in self.item, and describes it in M:Describe(view).
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local Seconds = 15   -- no longer, because the advice covers part of the game while he keeps playing

local M = require('Mox/GUI/Engine/Window').Define()

function M.Define() return require('Mox/GUI/Engine/Piece').Define(M) end

function M:Build(view)
  view:Click('Recipe', function()
    self:Close()
    PanelMgr.CheckShow(Mox.GUI.PanelId.BLUEPRINT, Config.Item[self.item].BluePrintId)
  end)
  self:On(Events.MESSAGE_RESET_COMMON_BAG_CELL)
end

function M:Open() self:CloseAfter(Seconds) end

function M:Refresh(view)
  if Items.Count(self.item) > 0 then self:Go() else self:Describe(view) end
end

return M
