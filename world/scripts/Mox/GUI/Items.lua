-- What panels show of items, and what they do with them.
local View = require 'Mox/GUI/Engine/View'
local Theme = require 'Mox/GUI/Engine/Theme'
local PlayerItemManager, EquipmentMgr, HeroMgr = Mox.Game.PlayerItemManager, Mox.Manager.EquipmentMgr, Mox.Manager.HeroMgr
local SlotWeight = Jq.ConfigGen.GameConfig.StandardWeight

local M = {
  OwnBag = 0,                                -- the bag's number in requests
  Weapon = 6, SecondWeapon = 7, Food = 8,    -- positions in which the hero wears things
}

function M.Hero() return HeroMgr.Instance.MainHero end
function M.Name(item) return View.Say(Config.Item[item].Name) end
-- "5 × Roast", or just "Roast" for a single one.
function M.Counted(item, count) return (count > 1 and count .. ' × ' or '') .. M.Name(item) end
function M.Piece(id) return EquipmentMgr.Instance:GetEquipById(id) end

-- Turns "1001,4;1002,2" into a list for view:Slot.
function M.Parse(text)
  local goods = {}
  for item, count in (text or ''):gmatch('(%d+),(%d+)') do goods[#goods + 1] = { item = tonumber(item), count = tonumber(count) } end
  return goods
end

function M.IsSupply(item) return Config.Item[item].Categry == 1 and Config.Item[item].Type == 2 end

-- How many slots of the bag are taken, and how many it has.
function M.Room() return #PlayerItemManager.Instance.PackItems, M.Hero():getTotalWeight() // SlotWeight end

-- How many pieces of an item are in the bag.
function M.Count(item)
  local stack = PlayerItemManager.Instance:GetItem(item)
  return stack and stack.m_ItemTotalCount or 0
end

-- How many pieces of each item are in the chests at home.
function M.InChests()
  local counts, chests = {}, Mox.Game.FurnitureItemMgr.Instance.FurnitureItemMap:GetEnumerator()
  while chests:MoveNext() do
    local stacks = chests.Current.Value
    for i = 0, #stacks - 1 do counts[stacks[i].m_ItemID] = (counts[stacks[i].m_ItemID] or 0) + stacks[i].m_ItemCount end
  end
  return counts
end

-- OfPiece and OfStack give view:Slot what it shows. For equipment the result also has the worn or carried piece itself, as "piece".
function M.OfPiece(piece)
  return piece and { item = piece.itemId, count = 1, piece = piece, wear = Config.Item[piece.itemId].Durable and piece.durability / piece.durableMax or nil }
end

function M.OfStack(stack) return M.OfPiece(M.Piece(stack.m_EquipUUID)) or { item = stack.m_ItemID, count = stack.m_ItemCount, instance = stack.m_EquipUUID } end

-- How long the hero still has to wait before he can use a supply. Using any supply makes all others wait for a moment.
function M.SecondsLeft(item)
  local left = PlayerItemManager.Instance.ItemCDMap
  local function seconds(id) return left:ContainsKey(id) and left[id] or 0 end
  return math.max(seconds(item), seconds(0))
end

-- The same, as a share of its cooldown.
function M.Wait(item)
  local wait, supply = M.SecondsLeft(item), Config.Consumable[Config.Item[item].RelatedId]
  return supply and wait > 0 and wait / math.max(supply.Cooldown, supply.PublicCooldown, wait) or 0
end

function M.Use(item) PlayerItemManager.Instance:UseSupplyItem(item, M.Hero().heroId, M.OwnBag, 0) end

local supplyGains = { { 'Hp', T'health', 'good' }, { 'Hunger', T'food', 'hunger' }, { 'Thirst', T'water', 'thirst' } }
local equipGains = { { 'Attack', T'attack', 'heading' }, { 'MagicAttack', T'magic', 'heading' }, { 'Defence', T'defence', 'steel' }, { 'Hp', T'health', 'good' },
  { 'Weight', T'room', 'good' } }

local function valueOf(row, column) return column == 'Weight' and row.Weight // SlotWeight or row[column] end

-- What the item does for the hero, as one coloured line.
function M.Gives(item, piece)
  local row, words = Config.Item[item], {}
  local supply, equip = M.IsSupply(item) and Config.Consumable[row.RelatedId], row.Categry == 2 and Config.Equip[row.RelatedId]
  local values = supply or equip
  for _, gain in ipairs(supply and supplyGains or equip and equipGains or {}) do
    local column, word, color = table.unpack(gain)
    local value = valueOf(values, column)
    if value ~= 0 then words[#words + 1] = Theme.Paint(color, ('%+d %s'):format(value, T(word))) end
  end
  if piece and row.Durable then words[#words + 1] = Theme.Paint('dim', T('%d of %d uses left', piece.durability, piece.durableMax)) end
  return table.concat(words, '    ')
end

-- How good a piece of equipment is, all in all.
function M.Worth(item)
  local row = Config.Equip[Config.Item[item].RelatedId]
  return row.Attack + row.MagicAttack + row.Defence + row.MagicDefence + row.Weight
end

-- Whether a piece of equipment is better than what the hero wears in its place; a weapon has to beat his second one too.
function M.IsBetter(item)
  local hero, row = M.Hero(), Config.Item[item]
  if row.Categry ~= 2 then return false end
  for _, position in ipairs { row.Type, row.Type == M.Weapon and M.SecondWeapon or nil } do
    local worn = M.Piece(hero:GetEquipSlotId(position))
    if worn and M.Worth(worn.itemId) >= M.Worth(item) then return false end
  end
  return true
end

-- What gets better and what gets worse if the hero puts on this item instead of what he is wearing. Empty if he wears nothing in its place, or the same item.
function M.Change(item)
  local row = Config.Item[item]
  local worn = row.Categry == 2 and M.Piece(M.Hero():GetEquipSlotId(row.Type))
  if not worn or worn.itemId == item then return '' end
  local new, old, words = Config.Equip[row.RelatedId], Config.Equip[Config.Item[worn.itemId].RelatedId], { T('Compared to your %s:', M.Name(worn.itemId):lower()) }
  for _, gain in ipairs(equipGains) do
    local change = valueOf(new, gain[1]) - valueOf(old, gain[1])
    if change ~= 0 then words[#words + 1] = Theme.Paint(change > 0 and 'good' or 'bad', ('%+d %s'):format(change, T(gain[2]))) end
  end
  return #words > 1 and table.concat(words, '  ') or ''
end

-- Holding a slot shows a window about its item. When the finger is lifted over that window, nothing is moved.
Messages.AddButtonMessageListener(Events.BC_MESSAGE_ITEM_DOWN, function(message)
  local item = View.ItemIn(message.target)
  if item then require('Mox/GUI/Engine/PanelMgr').CheckShow(Mox.GUI.PanelId.TIPS, ('<item=%d>'):format(item)) end
end)

M.Tell = require('Mox/GUI/Message/DisplayMessageMgr').ShowMessageContent

return M
