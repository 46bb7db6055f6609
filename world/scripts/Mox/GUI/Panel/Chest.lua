-- Opened with the id of a chest.
local Events = require 'Mox/Generated/EventConstants'
local Items = require 'Mox/GUI/Items'
local FurnitureMgr, Stored, Bag = Mox.Manager.FurnitureMgr, Mox.Game.FurnitureItemMgr, Mox.Game.PlayerItemManager

local M = require('Mox/GUI/Engine/Window').Define()

local Drawing = 7
local function isMaterial(stack) return stack.m_ItemCategry == 1 and not Items.IsSupply(stack.m_ItemID) end

-- One request for each stack: what has no room doesn't keep the rest where it is.
local function move(stack, from, to)
  if stack.m_ItemCategry == Drawing then return Items.Tell('Plans stay with you') end
  local spec, piece = common.ItemSpec.New(), Items.Piece(stack.m_EquipUUID)
  spec.itemId, spec.itemCount = piece and piece.equipId or stack.m_ItemID, stack.m_ItemCount
  Stored.Instance:ItemMoveMessage({ spec }, to, from, 0)
end

function M:Build()
  self:On(Events.MESSAGE_BOX_RESET_CELL, Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.ADD_FURNITURE)
  self:Listen(Events.MESSAGE_CLOSE_WORKBENCH_PANEL, function(message) if message.Body == self.chest then self:Close() end end)
end

function M:Open(id) self.chest = id end

local function showSide(side, stacks, room, from, to, goesWithAll)
  local slots, all = {}, {}
  for i = 1, math.max(room, #stacks) do
    local stack = i <= #stacks and stacks[i - 1]
    slots[i] = stack
    if stack and goesWithAll(stack) then all[#all + 1] = stack end
  end
  side:Text('Room', #stacks .. ' / ' .. room)
  side:List('List', slots, function(slot, stack)
    slot:Slot('', stack and Items.OfStack(stack) or nil)
    slot:Click('', function() if stack then move(stack, from, to) end end)
  end)
  side:Usable('All', #all > 0)
  side:Click('All', function() for _, stack in ipairs(all) do move(stack, from, to) end end)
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
