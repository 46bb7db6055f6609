local Consent = require 'Mox/GUI/Panel/Consent'
local Items = require 'Mox/GUI/Items'
local Wares = require 'Mox/GUI/Shop/Wares'
local Shelves = require 'Mox/GUI/Shop/Shelves'
local View = require 'Mox/GUI/Engine/View'
local ShopItemMgr, Adverts = Mox.Game.ShopItemMgr, Mox.GUI.GoogleMobileAds.GoogleMobileAdsScript

local NoAdverts, MayWatch = 0, 1

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  self.tab = 1
  view:Icon('Coins', Wares.Coins)
  view:Tabs('Tabs', function(tab)
    self.tab = tab
    self:Refresh(view)
  end, 'List')
  view:Click('Advert', function() Consent.Ask(function() Adverts.Instance:UserOptToWatchAd() end) end)
  self:Listen(Events.MESSAGE_REFRESH_ADS_STATE, function(message) self:ShowAdvert(message.Body) end)
  self:Listen(Events.MESSAGE_EXCHANGE_RESULT, function(message)
    Items.Tell(T('You received: %s', Items.Name(Config.Commodity[message.Body].CommodityId[1])))
  end)
  self:On(Events.MESSAGE_SHOP_REFRESH_SHOP_CELL, Events.MESSAGE_SHOP_REFRESH_SUPPLY, Events.MESSAGE_SHOP_REFRESH_NEW_HINT,
    Events.MESSAGE_SHOP_ITEM_COUNT_DOWN, Events.MESSAGE_EXCHANGE_RESULT, Events.PLAYER_GOLD_CHANGE,
    Events.MESSAGE_NEWER_GIFT_STATE, Events.MESSAGE_PUSH_GIFT_STATE, Events.MESSAGE_LOGIN_ACT_ITEM_STATE)
end

-- May be opened with the name of the tab to show first.
function M:Open(tab)
  Mox.Manager.HeroMgr.RemarkWhenSeen(Ids.Chat.ENTER_STORE)
  if type(tab) == 'string' then self.view:Toggle('Tabs/' .. tab).Value = true end
  self:ShowAdvert('')
end

function M:ShowAdvert(wait)
  local state = Adverts.Instance:GetAdsBtnState()
  self.view:Show('Advert', state ~= NoAdverts)
  self.view:Usable('Advert', state == MayWatch, T'One advert an hour')
  self.view:Text('Advert', state == MayWatch and T'Watch an advert for gold' or wait == '' and T'Next advert soon' or T('Next advert in %s', View.ShortTime(wait)))
end

function M:Refresh(view)
  local waiting = #ShopItemMgr.Instance.m_ShopSupplyList
  view:Text('Tabs/Supplies', waiting > 0 and T('Supplies %s', waiting) or T'Supplies', waiting > 0 and 'good' or 'bright')
  view:Text('Purse', T('%s gold', Data:GetTotalGold()))
  view:List('List', Shelves[self.tab](), function(row, entry)
    row:Icon('Picture', entry.icon)
    row:Text('Name', entry.name)
    row:Text('About', entry.about or '')
    row:Text('Flag', entry.flag or '')
    row:Text('Buy', entry.button)
    row:Usable('Buy', entry.act, entry.whyNot or entry.button)
    row:Click('Buy', function() if entry.act then entry.act() end end)
  end)
end

return M
