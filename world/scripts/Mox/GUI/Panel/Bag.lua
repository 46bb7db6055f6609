-- The bag and what the hero wears. One thing is selected, either a stack or a worn position: the card describes it, and the buttons act on it. E keeps the
-- action it had when the thing was selected, so that a second press doesn't undo the first.
-- A double click does what the main button does, and a thing can be dragged onto its position or off it.
local AtHand = require 'Mox/GUI/Hud/AtHand'
local View = require 'Mox/GUI/Engine/View'
local Items = require 'Mox/GUI/Items'
local Links = require 'Mox/Manager/Links'
local Stores = require 'Mox/GUI/Stores'
local BuildList = require 'Mox/GUI/Panel/BuildList'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local Sounds = require 'Mox/Manager/Sounds'
local PlayerItemManager, EquipmentMgr, HeroMgr = Mox.Game.PlayerItemManager, Mox.Manager.EquipmentMgr, Mox.Manager.HeroMgr

local positions = { 'Hat', 'Clothes', 'Trousers', 'Shoes', 'Pack', 'Weapon', 'Second', 'Food' }
local WornFirst = 1
local isForHome = { [3] = true, [4] = true, [7] = true }   -- the categories of furniture, pieces of the house and plans

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  self.ghost = view:Part('Dragged')
  self.part = view:Slider('Part', function() self:Refresh(view) end)
  for position, name in ipairs(positions) do
    view:Click('Worn/' .. name, function() self:ChoosePosition(position) end)
    view:Drag('Worn/' .. name, self.ghost, function(held) self:Drop(held, position) end)
  end
  self:On(Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.MESSAGE_HERO_EQUIP_UPDATE, Events.MESSAGE_HERO_EQUIP_DURABILITY_UPDATE,
    Events.MESSAGE_HERO_EQUIP_CAN_EQUIO_STATE_UPDATE, Events.PLAYER_INFO_CHANGE, Events.PLAYER_HP_CHANGE, Events.PLAYER_GOLD_CHANGE,
    Events.MESSAGE_CD_ITEM_START, Events.MESSAGE_CD_ITEM_FINISH_AFTER)
end

function M:Open()
  self.cells = {}
  self:Forget()
  Sounds.Say('voice_equip', 60)
end

local function wornAt(position)
  if position ~= Items.Food then return Items.OfPiece(Items.Piece(Items.Hero():GetEquipSlotId(position))) end
  local id = AtHand.Food()   -- what Q eats
  return id ~= 0 and { item = id, text = Items.Count(id), dim = Items.Count(id) == 0 } or nil
end

-- Whether "held" is the thing that the player has chosen. It stays chosen when a piece is put on or taken off, and when a stack shrinks or moves.
local function isSame(held, chosen)
  if not (held and chosen) then return false end
  if held.piece or chosen.piece then return held.piece and chosen.piece and held.piece.equipId == chosen.piece.equipId end
  return held.item == chosen.item and held.position == chosen.position and held.nth == chosen.nth
end

-- "position" is the empty position that the player wants to fill with the thing; nil if he has just clicked the thing.
function M:Choose(held, position)
  local now = Engine.Sight.Now   -- slow frames count less, so that a double click still works in them
  if isSame(held, self.chosen) and now - self.chosenAt <= Engine.Sight.Moment then
    if self.main and not self.isDone then self.view:DoFor('Main', self.main) end
    return
  end
  self:Forget()
  self.chosen, self.toFill, self.chosenAt = held, position, now
  self:Refresh(self.view)
end

-- "meant" is the text that the main button had when the player pressed a button for the selected thing. "isDone" says that he has done something with it: another
-- click would ask the server again before it has answered, or undo what it has just done.
function M:Forget()
  self.chosen, self.toFill, self.meant, self.isDone = nil, nil, nil, false
  self.part.Value = 1
end

-- How many pieces of a stack the player has selected with the slider: at least one.
function M:PartOf(held) return 1 + math.floor(self.part.Value * (held.count - 1) + 0.5) end

-- The best of the pieces. The bag shows them in reverse order, so of equal ones this takes the last, which the player sees first.
local function best(pieces)
  local found, most
  for i = 0, #pieces - 1 do
    local worth = Items.Worth(pieces[i].itemId)
    if not most or worth >= most then found, most = pieces[i], worth end
  end
  return found
end

-- Chooses what the hero wears in that position. If he wears nothing there, the best piece in the bag that fits is chosen.
function M:ChoosePosition(position)
  local bag, held = PlayerItemManager.Instance, wornAt(position)
  EquipmentMgr.Instance:OnEquipSlotClick(position)
  if held then
    held.position = position
  elseif position == Items.Food then
    local supplies = bag:GetAllCommonItemsForRolePanel(0, WornFirst)
    held = #supplies > 0 and { item = supplies[0].m_ItemID, nth = 1 } or nil
  else
    held = Items.OfPiece(best(bag:GetEquipmentsForRolePanel(position, WornFirst)))
  end
  self:Choose(held, held and not held.position and position or nil)
end

function M:Arrange(stacks, room)
  local seen = {}
  self.cells = Stores.Arrange(self.cells, stacks, room)
  for _, held in ipairs(self.cells) do
    if held.item then
      seen[held.item] = (seen[held.item] or 0) + 1
      held.nth, held.dim = seen[held.item], Items.IsSupply(held.item) and Items.Wait(held.item) > 0
    end
  end
end

function M:Refresh(view)
  local hero, found = Items.Hero(), nil
  local function mark(held)
    if isSame(held, self.chosen) then found, held.chosen = held, true end
    return held
  end

  for position, name in ipairs(positions) do
    local held = wornAt(position)
    if held then held.position = position end
    view:Slot('Worn/' .. name, mark(held))
    view:Show('Worn/' .. name .. '/Dot', not held and EquipmentMgr.Instance:CanShowTip(position) == 1)
  end
  view:Text('Attack', math.floor(hero.StrikingPower))
  view:Text('Defence', math.floor(hero:GetDefense()))
  view:Text('Experience/Level', T('Level %d', hero.level))
  if hero.nextLvExp > 0 then view:Counted('CountedBar', hero.heroExp, hero.nextLvExp) else view:Counted('CountedBar', 1, 1, T'Maximum level') end

  local stacks, room = PlayerItemManager.Instance.PackItems, select(2, Items.Room())
  self:Arrange(stacks, room)
  for _, held in ipairs(self.cells) do mark(held) end
  view:List('List', self.cells, function(cell, held)
    cell:Slot('', held)
    cell:Show('Better', held.piece and Items.IsBetter(held.item))
    cell:Click('', function() self:Choose(held.item and held) end)
    cell:Drag('', self.ghost, function(dragged) self:Drop(dragged) end)
  end)
  local isFull, profile = #stacks >= room, Data.myProfile
  view:Text('Room', #stacks .. ' / ' .. room .. (isFull and '   ' .. T'Full' or ''), isFull and 'bad' or 'bright')
  view:Text('Gold', T('%s gold', profile.freeGold + profile.paidGold))
  self:Describe(view, found)
end

local function putOn(position, id)
  return function() HeroMgr.Instance:PutonEquipment(Items.Hero().heroId, position, id, Items.OwnBag, 0) end
end

local function takeOff(position)
  return function()
    local id = Items.Hero():GetEquipSlotId(position)
    if id ~= 0 then HeroMgr.Instance:TakeoffEquipment(Items.Hero().heroId, position, id) end
  end
end

-- What the player can do with the thing: the main action and a second one, each with its
-- text. The third value is the answer to the key if the player has just done the opposite.
function M:Deeds(held)
  local hero, row = Items.Hero(), Config.Item[held.item]
  local off = held.position and takeOff(held.position)
  if Items.IsSupply(held.item) then
    local supply, isReady = Config.Consumable[row.RelatedId], Items.Wait(held.item) == 0 and Items.Count(held.item) > 0
    local word = supply and supply.Hunger > 0 and T'Eat' or PlayerItemManager.IsPackage(held.item) and T'Open' or T'Drink'
    local use = { word, isReady and function() AtHand.Use(held.item, true) end }
    if hero.equipSlot8 ~= held.item then return use, { T'Quick slot', putOn(Items.Food, held.item) } end
    return use, off and { T'Put away', off }
  end
  if off then return { T'Unequip', off, T'You\'ve equipped it. Click to unequip it.' } end
  if isForHome[row.Categry] then return { T'Set up', function() BuildList.SetUp(self, held.item, held.instance) end } end
  if not held.piece then return end
  local id = held.piece.equipId
  local wear = { T'Equip', putOn(row.Type, id), T'You\'ve unequipped it. Click to equip it.' }
  if row.Type ~= Items.Weapon then return wear end
  local keep = { T'Second weapon', putOn(Items.SecondWeapon, id), wear[3] }
  -- A new weapon doesn't replace the one in his hand while the position for the second one is free.
  if self.toFill == Items.SecondWeapon or hero.equipSlot6 ~= 0 and hero.equipSlot7 == 0 then return keep, wear end
  return wear, keep
end

-- "position" is the worn position onto which the thing has been dropped; nil if it was dropped onto the bag.
function M:Drop(held, position)
  self:Forget()
  self:Choose(held, position)
  local kind, main = Config.Item[held.item].Type, self:Deeds(held)
  self.meant, self.isDone = main and main[1], true
  local deed
  if held.position then deed = not position and takeOff(held.position)
  elseif position and Items.IsSupply(held.item) then deed = putOn(Items.Food, held.item)
  elseif position and held.piece then deed = putOn(kind == Items.Weapon and position == Items.SecondWeapon and position or kind, held.piece.equipId) end
  if deed then self.view:DoFor('Main', deed) end
end

-- Where players meet, our own server drops the thing on the ground for anyone to take. The
-- player isn't asked first, since he can pick it up again. Other servers destroy it.
local Destroy, LayDown = 0, 1
local function laysDown() return Data.IsAmongPlayers and Data.ServerKnowsAdditions end

function M:ThrowAway(held)
  local id = held.piece and held.piece.equipId or held.instance ~= 0 and held.instance or held.item
  local count = self:PartOf(held)
  local function away(how) PlayerItemManager.Instance:DeleteItem(id, count, Config.Item[held.item].Categry, Items.OwnBag, how) end
  if laysDown() then
    self:Choose()   -- on a slow connection, another click would also drop the next stack
    return away(LayDown)
  end
  MessageBox.Ask(T'Throw away', T('You\'ll lose this for good: %s.', Items.Counted(held.item, count)), T'Throw away', function() away(Destroy) end)
end

function M:Describe(view, held)
  local row = held and Config.Item[held.item]
  view:Icon('Picture', row and row.Icon)
  view:Text('Detail/Name', row and Items.Name(held.item) or '')
  view:Text('Desc', row and View.Say(row.Desc) or T'Click an item to see what it does.')
  view:Text('Gives', row and Items.Gives(held.item, held.piece) or '')
  view:Text('Change', row and not held.position and self.toFill ~= Items.SecondWeapon and Items.Change(held.item) or '')

  view:Show('Tell', held and Links.CanTell())
  view:Click('Tell', function()
    self:Close()
    Links.Tell(Links.Name('item', held.item))
  end)

  self.main = nil
  local main, other
  if held then main, other = self:Deeds(held) end
  local function offer(name, deed)
    view:Show(name, deed)
    if not deed then return end
    local function act()
      self.meant, self.isDone = main[1], true
      if deed[2] then deed[2]() end
    end
    if name == 'Main' then self.main = deed[2] and act end
    view:Text(name, deed[1])
    view:Usable(name, deed[2], Items.Count(held.item) == 0 and T'You have none left' or T'Wait a moment before the next one')
    if name == 'Main' then view:ClickOnce(name, act, self.meant and self.meant ~= main[1] and deed[3]) else view:Click(name, act) end
  end
  offer('Main', main)
  offer('Other', other)
  local isLoose = held and not held.position and Config.Item[held.item].CanDeleted
  local isStack = isLoose and held.count > 1
  view:Show('Throw', isLoose)
  view:Text('Throw', (laysDown() and T'Drop' or T'Throw away') .. (isStack and ' ' .. self:PartOf(held) or ''))
  view:Show('Change', not isStack)
  view:Show('Part', isStack)
  self.part.Steps = isStack and held.count or 0
  view:Click('Throw', function() self:ThrowAway(held) end)
end

return M
