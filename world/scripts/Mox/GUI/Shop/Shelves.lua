-- The shop's tabs, in order. Each returns its entries: icon, name, about, flag, and the button's text and
-- action. If there is no action now, it's nil, and "whyNot" gives the reason unless the button's text does.
local View = require 'Mox/GUI/Engine/View'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Items = require 'Mox/GUI/Items'
local Wares = require 'Mox/GUI/Shop/Wares'
local Gifts = require 'Mox/GUI/Shop/Gifts'
local ShopItemMgr, LoginActMgr, TimeUtils, Id = Mox.Game.ShopItemMgr, Mox.Manager.LoginActMgr, Mox.Utils.TimeUtils, Mox.GUI.PanelId

local SellsGold, SellsCard, Timed, Box, Barterer = 1, 5, 1, 5, 1

local function openBoxes(group) return function() PanelMgr.CheckShow(Id.SHOP_OPEN_BOX, group) end end

local function ofOffer(offer)
  local shop, id, row = ShopItemMgr.Instance, offer.id, Config.Exchange[offer.id]
  local goods = Items.Parse(row.Item)
  local first = goods[1] and Config.Item[goods[1].item]
  local entry = { icon = first and first.Icon, name = View.Say(row.Name), button = Wares.Price(id), act = function() Wares.Buy(id) end }
  entry.about = #goods == 1 and goods[1].count == 1 and View.Say(first.Desc) .. Wares.Worth(goods) or Wares.InWords(goods)
  if offer.isLottery > 0 then
    entry.about, entry.button, entry.act = T('Try your luck, from %s.', entry.button), T'View', openBoxes(offer.group)
    entry.flag = shop:IsShowCellNew(offer.group) and T'New'
  elseif not shop:IsOnSale(id) then
    entry.button, entry.act = offer.timeType == Timed and T'Ended' or T'Sold out', nil
  elseif row.Type == SellsGold then
    entry.icon, entry.about = shop:GetDiamondIconString(row.Golddoller), T('%s gold', row.Golddoller)
    entry.flag = not shop:IsInDoubleDiamondList(id) and T'Double the first time'
  elseif row.Type == SellsCard then
    entry.about = T('%d gold now and %d a day for %d days', row.Golddoller, goods[1].count, row.MonthlyTime)
    local days = shop.m_MonthlyLeftDayCount
    entry.flag = days > 0 and (days == 1 and T'One day left' or T('%s days left', days))
  elseif shop:IsTimedBagOnSale(id) then
    entry.flag = Wares.EndsIn(TimeUtils.GetTimeSymbolDesc(shop:GetShopItemLeftTime(id)))
  elseif offer.buyTimes > 0 then
    local left = offer.buyTimes - offer.currentTimes
    entry.flag = left == 1 and T'Only one left' or T('Only %s left', left)
  end
  return entry
end

local function ofSupply(supply)
  local goods = supply.m_PackItem
  local entry = { icon = goods.m_IconPath, name = Wares.InWords { { item = goods.m_ItemID, count = goods.m_ItemCount } } }
  if goods.m_ItemCategry == Box then entry.button, entry.act = T'Open', openBoxes(Config.Exchange[goods.m_RelatedID].Group)
  else entry.about, entry.button, entry.act = View.Say(goods.m_ItemDesc), T'Take', function() ShopItemMgr.Instance:TakeSupplyMessage(supply) end end
  return entry
end

local function paired(items, counts)
  local goods = {}
  for i, item in ipairs(items) do goods[i] = { item = item, count = counts[i] } end
  return goods
end

local function barter()
  local entries, shop = {}, Config.Shop[Barterer]
  for i, id in ipairs(shop and shop.CommodityList or {}) do
    local row, hasAll = Config.Commodity[id], true
    local price, goods = paired(row.Raw, row.Num), paired(row.CommodityId, row.CommodityNum)
    for _, part in ipairs(price) do hasAll = hasAll and Items.Count(part.item) >= part.count end
    entries[i] = { icon = Config.Item[goods[1].item].Icon, name = Wares.InWords(goods), about = T('For %s', Wares.InWords(price)), button = T'Swap',
      flag = T('You have %s × %s', Items.Count(price[1].item), Items.Name(price[1].item)), whyNot = T('Needs %s', Wares.InWords(price)), act = hasAll and function() ShopItemMgr.Instance:ExchangeShopItem(Barterer, id) end }
  end
  return entries
end

local function listed(field, describe)
  return function()
    local entries, list = {}, ShopItemMgr.Instance[field]
    for i = 0, #list - 1 do entries[i + 1] = describe(list[i]) end
    return entries
  end
end

-- Limited offers are listed here with the time left. The HUD shows no such countdowns.
local function offers()
  local entries, week = listed('m_BestItemMap', ofOffer)(), LoginActMgr.Instance
  for _, id in ipairs { Id.PUSH_GIFT_PANEL, Id.NOVICE_GIFT_PANEL } do
    local gift = Gifts.Panels[id]
    if gift.manager.Instance:CanShowGift() then
      local row = Config.Exchange[gift.manager.Instance.ExchangeId]
      local goods = Items.Parse(row.Item)
      table.insert(entries, 1, { icon = Config.Item[goods[1].item].Icon, name = View.Say(row.Name), button = T'View',
        about = T('%s gold', row.Golddoller) .. ', ' .. Wares.InWords(goods),
        flag = Wares.EndsIn(Gifts.TimeLeft(gift)), act = function() PanelMgr.CheckShow(id, Gifts.TimeLeft(gift)) end })
    end
  end
  local nextDay = Config.SuccessiveLogin[week:GetDataById(week.CurrentDay + 1)]
  if nextDay then
    local waits = week:CanGetGift()
    table.insert(entries, waits and 1 or #entries + 1, { icon = Config.Item[nextDay.ItemId].Icon, name = T'Your first week', about = T'A free reward every day.',
      button = T'View', flag = waits and T'Ready now', act = function() PanelMgr.CheckShow(Id.SEVEN_DAY_PANEL, '') end })
  end
  return entries
end

local function gold()
  local shop = ShopItemMgr.Instance
  local entries = shop:IsShowDoubleTab() and listed('m_MoneyItemMap', ofOffer)() or {}
  if shop.m_MonthlyItem then table.insert(entries, ofOffer(shop.m_MonthlyItem)) end
  return entries
end

return {
  offers,
  listed('m_WeaponItemMap', ofOffer),
  listed('m_EquipItemMap', ofOffer),
  listed('m_BuildingItemMap', ofOffer),
  listed('m_MotorItemMap', ofOffer),
  gold,
  barter,
  listed('m_ShopSupplyList', ofSupply),
}
