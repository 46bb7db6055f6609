-- Shows what a dog house takes, and leads to its recipe.
local Costs = require 'Mox/GUI/Panel/BuildCosts'
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Pets = require 'Mox/Manager/Pets'

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  view:Click('Recipe', function()
    self:Close()
    PanelMgr.CheckShow(Mox.GUI.PanelId.BLUEPRINT, Config.Item[Pets.House].BluePrintId)
  end)
  self:On(Events.MESSAGE_RESET_COMMON_BAG_CELL)
end

function M:Refresh(view)
  if Items.Count(Pets.House) > 0 then return self:Go() end
  view:Icon('House', Config.Item[Pets.House].Icon)
  view:Repeat('Materials', Costs.OfRecipe(Pets.House), function(slot, need)
    local has = Items.Count(need.item)
    slot:Slot('', { item = need.item, text = has .. '/' .. need.count, color = has < need.count and 'bad' or nil })
  end)
end

return M
