-- The food and the second weapon that the hero has at hand. It also tells the player when equipment has broken.
local Energy = require 'Mox/GUI/Hud/Energy'
local Items = require 'Mox/GUI/Items'
local TellNews = require('Mox/GUI/Message/DisplayMessageMgr').TellNews

local NearlyThrough = 0.1
local Moment = 2   -- if the hero can eat again within so many seconds, a press of Q is remembered
local Fight = Mox.Engine.FightManager

local M = require('Mox/GUI/Engine/Piece').Define()

local function secondWeapon() return Items.Piece(Items.Hero().equipSlot7) end

function M:Build(view)
  self.worn, self.warned = {}, {}
  self:OfferFood(view)
  view:Click('Swap', function() Mox.Manager.HeroMgr.Instance:SwapEquipment(Items.Hero().heroId, Items.Hero().equipSlot7) end)
  view:Refuses('Eat', function() return Items.Count(self.food) == 0 and T'You have nothing to eat' end)
  view:Refuses('Swap', function() return not secondWeapon() and T'You have no second weapon: choose one in your bag' end)
  self:Listen(Events.MESSAGE_HERO_EQUIP_UPDATE, function() self:MissBroken() end)
  self:Listen(Events.MESSAGE_HERO_EQUIP_DURABILITY_UPDATE, function() self:WarnOfWear() end)
  self:On(Events.MESSAGE_HERO_EQUIP_UPDATE, Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.MESSAGE_CD_ITEM_FINISH_AFTER)
end

function M:OfferFood(view)
  view:Click('Eat', function() self:Eat() end)
  self:Listen(Events.MESSAGE_CD_ITEM_IN_AFTER, function() self:ShowFood(view) end)
  for _, need in ipairs { Events.PLAYER_HP_CHANGE, Events.PLAYER_INFO_CHANGE } do
    self:Listen(need, function() self:ShowFood(view) end)
  end
end

-- If the player presses Q shortly before the hero can eat again, he eats as soon as he can. If the wait is longer, he's told
-- to wait. The notice doesn't count the seconds, or each press would add another one; the button shows the wait.
function M:Eat()
  if Items.Hero().hp <= 0 then return end
  local left = Items.SecondsLeft(self.food)
  self.isHungry = left > 0 and left <= Moment
  if self.isHungry then return end
  if left > 0 then
    Mox.Manager.HeroMgr.RemarkWhenSeen(Ids.Chat.ITEM_CD)
    return Items.Tell(T'Wait a moment before you have another')
  end
  M.Use(self.food)
end

-- Whether a supply gives more than food, water and health. Energy counts only while the player lacks some.
local function enriches(item, supply)
  local energy, most = Energy.Get()
  return supply.Diamond > 0 or supply.Energy > 0 and energy < most or supply.ProductId > 0 or Config.Item[item].GivesBuff > 0
end

-- Uses a supply, unless most of it would be wasted. In danger, any healing is worth it. If the player chose the supply himself, so is any other effect.
function M.Use(item, isChosen)
  if M.IsWorthEating(item) then return Items.Use(item) end
  local hero, supply = Items.Hero(), Config.Consumable[Config.Item[item].RelatedId]
  local isInDanger, isHurt = Fight.IsInFight or Fight.IsHunted, hero.hp < hero.hpMax
  local heals, quenches = isHurt and supply.Hp > 0, hero.thirst < hero.thirstMax and supply.Thirst > 0
  if isInDanger and heals or isChosen and (heals or quenches or enriches(item, supply)) then return Items.Use(item) end
  Items.Tell(not isInDanger and T'Save it for later: you hardly need it now' or isHurt and T'This won\'t heal you' or T'You\'re at full health')
end

-- The items that the hero wears, by the id of each piece.
local function worn(hero)
  local items = {}
  for position = 1, Items.SecondWeapon do
    local piece = Items.Piece(hero:GetEquipSlotId(position))
    if piece then items[piece.equipId] = piece.itemId end
  end
  return items
end

-- Finds out what has broken: any piece that the hero no longer wears and that isn't in the bag either, where it would be if he had taken it off.
function M:MissBroken()
  local kept, loose = worn(Items.Hero()), Mox.Game.PlayerItemManager.Instance.EquipItems
  for i = 0, #loose - 1 do kept[loose[i].m_EquipUUID] = true end
  for id, item in pairs(self.worn) do
    if not kept[id] then Items.Tell(T('Worn out and gone: %s', Items.Name(item))) end
  end
end

-- Whether an item is a tool. The answers are kept, because finding one takes a search of everything that can be gathered, and this is needed at every blow.
local isTool = setmetatable({}, { __index = function(known, item)
  known[item] = Mox.Manager.HeroMgr.IsTool(item)
  return known[item]
end })

-- How much use is left in what the hero wears and in the tools in his bag, by item: 1 is as much as in a new piece. Spare pieces count, too.
function M:UseLeft()
  local loose, left = Mox.Game.PlayerItemManager.Instance.EquipItems, {}
  local pieces, isUsed = {}, {}
  for i = 0, #loose - 1 do pieces[loose[i].m_EquipUUID] = loose[i].m_ItemID end
  for id, item in pairs(self.worn) do pieces[id], isUsed[item] = item, true end
  for id, item in pairs(pieces) do
    local held = (isUsed[item] or isTool[item]) and Items.OfPiece(Items.Piece(id))
    if held and held.wear then left[item] = (left[item] or 0) + held.wear end
  end
  return left
end

-- Warns the player once when something is nearly worn out and he has no other, so that he can replace it in time. New tools take wood and stone, which he can't
-- gather without any. This only happens after use: a piece that is being equipped is briefly neither in the bag nor on the hero, so it wouldn't count.
function M:WarnOfWear()
  for item, left in pairs(self:UseLeft()) do
    if left <= NearlyThrough and not self.warned[item] then TellNews(T('%s: nearly worn out. Have another ready.', Items.Name(item))) end
    self.warned[item] = left <= NearlyThrough
  end
end

-- Whether a supply is food rather than a draught: dogs eat all food, but no draughts. Other servers' tables may lack its row.
local function isFood(supply) return supply and supply.PetHunger > 0 end

-- How much food and health the hero would get from a supply. If more than half of either would be wasted, that one counts as 0.
local function use(supply)
  local hero = Items.Hero()
  local function fill(now, most, gain) return (most - now) * 2 >= math.min(gain, most) and math.min(most - now, gain) or 0 end
  return fill(hero.hunger, hero.hungerMax, supply.Hunger) + fill(hero.hp, hero.hpMax, supply.Hp)
end

-- A draught also has other effects, so it may always be drunk.
function M.IsWorthEating(item)
  local supply = Config.Consumable[Config.Item[item].RelatedId]
  return not isFood(supply) or use(supply) > 0
end

-- What Q eats: the food in the quick slot, or else the best in the bag. That is whatever restores most of
-- what the hero lacks and, if several are equal, the most common. Raw meat doesn't heal, so it comes last.
function M.Food()
  local kept = Items.Hero().equipSlot8
  if Items.Count(kept) > 0 then return kept end
  local supplies, food, best, rarest = Mox.Game.PlayerItemManager.Instance:GetAllCommonItemsForRolePanel(0, 0), kept, -1, math.huge
  for i = 0, #supplies - 1 do
    local item = Config.Item[supplies[i].m_ItemID]
    local supply = Config.Consumable[item.RelatedId]
    local fills = isFood(supply) and supply.Hp > 0 and use(supply) or -1
    if isFood(supply) and (fills > best or fills == best and item.Quality < rarest) then food, best, rarest = item.Id, fills, item.Quality end
  end
  return food
end

function M:ShowFood(view)
  local food = M.Food()
  local count = Items.Count(food)
  self.food = food
  view:Show('Eat', count > 0)
  self.isHungry = self.isHungry and count > 0
  if count == 0 then return end
  view:Icon('Eat/Icon', Config.Item[food].Icon)
  view:Text('Eat/Count', count)
  view:Cooldown('Eat', Items.Wait(food))
  if self.isHungry and Items.SecondsLeft(food) == 0 then self:Eat() end
end

function M:Refresh(view)
  local hero = Items.Hero()
  if not hero then return end
  self.worn = worn(hero)
  self:ShowFood(view)
  local second = secondWeapon()
  view:Show('Swap', second)
  view:Icon('Swap/Icon', second and second.icon)
end

return M
