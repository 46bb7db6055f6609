-- Tells the player which tool he lacks, and how to get it. The client passes the tool's item.
local Items = require 'Mox/GUI/Items'
local RecipeAdvice = require 'Mox/GUI/Panel/RecipeAdvice'

local M = RecipeAdvice.Define()

function M:Open(tool)
  self.item = tool
  RecipeAdvice.Open(self)
end

function M:Describe(view)
  view:Slot('Slot', { item = self.item })
  view:Text('Name', Items.Name(self.item))
end

return M
