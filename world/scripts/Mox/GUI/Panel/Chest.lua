-- The contents of a chest. The window is opened with the chest's id.
local Items = require 'Mox/GUI/Items'
local Stores = require 'Mox/GUI/Stores'
local Sounds = require 'Mox/Manager/Sounds'
local FurnitureMgr, HeroMgr, Stored, Bag = Mox.Manager.FurnitureMgr, Mox.Manager.HeroMgr, Mox.Game.FurnitureItemMgr, Mox.Game.PlayerItemManager

local Plan, MovePlan = 7, 6   -- the category of blueprints among the items, and the number for moving one in a request

local M = require('Mox/GUI/Engine/Window').Define()

local function isMaterial(stack) return stack.m_ItemCategry == 1 and stack.m_ItemType == 0 end

function M:Build()
  self:On(Events.MESSAGE_BLUE_DETAIL_REFRESH, Events.MESSAGE_BOX_RESET_CELL, Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.ADD_FURNITURE)
  self:Listen(Events.MESSAGE_CLOSE_WORKBENCH_PANEL, function(message) if message.Body == self.chest then self:Go() end end)
end

function M:Open(id)
  self.chest = id
  Sounds.Play('character_open_box')
end

function M:Closed() self.carried, self.kept = nil, nil end

-- Blueprints have their own store, where they are listed by item. Each click moves one use of a blueprint.
local function move(stack, from, to)
  if stack.m_ItemCategry ~= Plan then return Stores.Move(stack, from, to) end
  if from == Items.OwnBag then return HeroMgr.Instance:BluePrintMoveDrawing(to, stack.m_EquipUUID, 1) end
  local spec = common.ItemSpec.New()
  spec.itemId, spec.itemCount = stack.m_ItemID, 1
  Stored.Instance:ItemMoveMessage({ spec }, to, from, MovePlan)
end

local function plansIn(chest)
  local boxes, plans = HeroMgr.Instance.BPDrawingMap, {}
  local held = boxes:ContainsKey(chest) and boxes[chest] or {}
  for i = 1, #held do
    plans[i] = { m_ItemID = held[i - 1].itemId, m_ItemCount = held[i - 1].itemCount, m_ItemCategry = Plan, m_EquipUUID = 0 }
  end
  return plans
end

local function showSide(side, stacks, room, from, to, whenNone, goesWithAll, plans)
  local all = {}
  for i = 0, #stacks - 1 do
    if goesWithAll(stacks[i]) then all[#all + 1] = stacks[i] end
  end
  Stores.Show(side, stacks, room, function(stack) move(stack, from, to) end, plans)
  side:Usable('All', #all > 0, whenNone)
  side:ClickForAll('All', 'List', function() for _, stack in ipairs(all) do move(stack, from, to) end end)
end

function M:Refresh(view)
  local record = FurnitureMgr.Instance:GetUserFurnitureByID(self.chest)
  if not record then return self:Go() end
  self.carried, self.kept = self.carried or view:Part('Carried'), self.kept or view:Part('Kept')
  view:Text('Title', Items.Name(record.itemId))
  showSide(self.carried, Bag.Instance.PackItems, select(2, Items.Room()), Items.OwnBag, self.chest, T'No materials in your bag', isMaterial)
  showSide(self.kept, Stored.Instance:GetItemsDataByFurnitureID(self.chest), record.totalWeight // Jq.ConfigGen.GameConfig.StandardWeight,
    self.chest, Items.OwnBag, T'It\'s empty', function() return true end, plansIn(self.chest))
end

return M
