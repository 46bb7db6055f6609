-- Mystery boxes, which the player can buy and open. The window is opened with the number of a group of boxes.
local View = require 'Mox/GUI/Engine/View'
local Items = require 'Mox/GUI/Items'
local Sounds = require 'Mox/Manager/Sounds'
local Wares = require 'Mox/GUI/Shop/Wares'
local ShopItemMgr, Vector3 = Mox.Game.ShopItemMgr, Engine.Vector3

local ShakeSeconds, MostAtOnce = 0.8, 7

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  view:Click('OpenOne', function() self:OpenBoxes(1) end)
  view:Click('OpenAll', function() self:OpenBoxes(MostAtOnce) end)
  self:Listen(Events.MESSAGE_SHOP_OB_START_ANIMATION, function(message)
    self.found, self.shake = Items.Parse(message.Body), ShakeSeconds
    Sounds.Play('character_open_box')
  end)
  self:Listen(Events.MESSAGE_SHOP_OB_FAILED_ANIMATION, function() self:Settle() end)
  -- The player doesn't have enough gold, and this window would cover the part of the shop that sells it.
  self:Listen(Events.MESSAGE_CHAT_EJECT_SHOP_LACK_MONEY, function() self:Close() end)
  self:On(Events.MESSAGE_SHOP_REFRESH_DISP)
end

-- A player who closes the window before seeing what was in his box is told in a message.
local closedTooSoon

local function tell(found) Items.Tell(T('In the box: %s', Wares.InWords(found))) end

Messages.AddMessageListener(Events.MESSAGE_SHOP_OB_START_ANIMATION, function(message)
  if closedTooSoon then tell(Items.Parse(message.Body)) end
  closedTooSoon = false
end)
Messages.AddMessageListener(Events.MESSAGE_SHOP_OB_FAILED_ANIMATION, function() closedTooSoon = false end)

function M:Closed()
  if self.shake then tell(self.found) end
  closedTooSoon = self.isBusy and not self.shake
end

function M:Open(group)
  self.group, self.found, self.isBusy, self.shake, closedTooSoon = group, nil, false, nil, false
  self:Tilt(0)
  ShopItemMgr.Instance:ClickCell(group)
end

function M:Held()
  local boxes = ShopItemMgr.Instance.m_HaveBoxNumMap
  return boxes:ContainsKey(self.group) and boxes[self.group] or nil
end

function M:OpenBoxes(most)
  local held = self:Held()
  ShopItemMgr.Instance:OpenBoxMessage(held.m_PackItem.m_ItemID, math.min(most, held.m_PackItem.m_ItemCount), held.m_OrderID)
  self.isBusy, self.found = true, nil
  self:Refresh(self.view)
end

function M:Tilt(degrees) self.view:Find('Picture').transform.localEulerAngles = Vector3.New(0, 0, degrees) end

function M:Settle()
  self.isBusy, self.shake = false, nil
  self:Tilt(0)
  self:Refresh(self.view)
end

function M:Update()
  if not self.shake then return end
  self.shake = self.shake - Engine.Clock.Delta
  if self.shake > 0 then self:Tilt(math.sin(self.shake * 36) * 14 * (1 - self.shake / ShakeSeconds)) else self:Settle() end
end

-- The player may still have boxes that the shop no longer sells.
function M:Refresh(view)
  local groups, held = ShopItemMgr.Instance.m_OpenBoxInfoMap, self:Held()
  local offers = groups:ContainsKey(self.group) and groups[self.group] or {}
  self.box = held and held.m_PackItem.m_ItemID or #offers > 0 and Items.Parse(Config.Exchange[offers[0]].Item)[1].item or self.box
  local box = Config.Item[self.box]
  local count, found = held and held.m_PackItem.m_ItemCount or 0, not self.isBusy and self.found
  view:Text('Window/Title', View.Say(box.Name))
  view:Icon('Picture', box.Icon)
  view:Text('About', found and T'Now in your bag:' or View.Say(box.Desc), found and 'good' or 'text')
  view:Repeat('Contents', found or Items.Parse(Config.Loot[box.LootId].LootGround), function(slot, goods) slot:Slot('', goods) end)
  view:Repeat('Offers', offers, function(button, id)
    button:Text('', T('Buy %s', Items.Parse(Config.Exchange[id].Item)[1].count))
    button:Text('Note', Wares.Price(id))
    button:Click('', function() Wares.Buy(id) end)
  end)
  local whyNot = self.isBusy and T'You\'re already opening one' or T'You need one first'
  view:Usable('OpenOne', count > 0 and not self.isBusy, whyNot)
  view:Usable('OpenAll', not self.isBusy, whyNot)
  view:Show('OpenAll', count > 1)
  view:Text('OpenAll', T('Open %s', math.min(count, MostAtOnce)))
end

return M
