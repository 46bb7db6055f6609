-- Shows what a dog house costs, and leads to its recipe.
local Costs = require 'Mox/GUI/Panel/BuildCosts'
local Items = require 'Mox/GUI/Items'
local Pets = require 'Mox/Manager/Pets'

local M = require('Mox/GUI/Panel/RecipeAdvice').Define()
M.item = Pets.House

function M:Describe(view)
  view:Icon('House', Config.Item[self.item].Icon)
  view:Repeat('Materials', Costs.OfRecipe(self.item), function(slot, need)
    local has = Items.Count(need.item)
    slot:Slot('', { item = need.item, text = has .. '/' .. need.count, color = has < need.count and 'bad' or nil })
  end)
end

return M
