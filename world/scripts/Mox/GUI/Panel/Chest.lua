-- Opened with the id of a chest.
local Events = require 'Mox/Generated/EventConstants'
local Items = require 'Mox/GUI/Items'
local Stores = require 'Mox/GUI/Stores'
local FurnitureMgr, Stored, Bag = Mox.Manager.FurnitureMgr, Mox.Game.FurnitureItemMgr, Mox.Game.PlayerItemManager

local M = require('Mox/GUI/Engine/Window').Define()

local function isMaterial(stack) return stack.m_ItemCategry == 1 and not Items.IsSupply(stack.m_ItemID) end

function M:Build()
  self:On(Events.MESSAGE_BOX_RESET_CELL, Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.ADD_FURNITURE)
  self:Listen(Events.MESSAGE_CLOSE_WORKBENCH_PANEL, function(message) if message.Body == self.chest then self:Close() end end)
end

function M:Open(id) self.chest = id end

local function showSide(side, stacks, room, from, to, goesWithAll)
  local all = {}
  for i = 0, #stacks - 1 do
    if goesWithAll(stacks[i]) then all[#all + 1] = stacks[i] end
  end
  Stores.Show(side, stacks, room, function(stack) Stores.Move(stack, from, to) end)
  side:Usable('All', #all > 0)
  side:Click('All', function() for _, stack in ipairs(all) do Stores.Move(stack, from, to) end end)
end

function M:Refresh(view)
  local record = FurnitureMgr.Instance:GetUserFurnitureByID(self.chest)
  if not record then return self:Close() end
  self.carried, self.kept = self.carried or view:Part('Carried'), self.kept or view:Part('Kept')
  view:Text('Title', Items.Name(record.itemId))
  showSide(self.carried, Bag.Instance.PackItems, select(2, Items.Room()), Items.OwnBag, self.chest, isMaterial)
  showSide(self.kept, Stored.Instance:GetItemsDataByFurnitureID(self.chest), record.totalWeight // Jq.ConfigGen.GameConfig.StandardWeight,
    self.chest, Items.OwnBag, function() return true end)
end

return M
