-- Opens the shop. The button has a dot while something that the player has bought is waiting to be collected. After his first hour, it also has one while the
-- week's reward is waiting, or while the shop has a lottery box that he hasn't looked at.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Wares = require 'Mox/GUI/Shop/Wares'

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build()
  self:On(Events.MESSAGE_SHOP_REFRESH_SUPPLY, Events.MESSAGE_SHOP_REFRESH_NEW_HINT, Events.MESSAGE_LOGIN_ACT_ITEM_STATE)
  for _, lack in ipairs { Events.MESSAGE_CHAT_EJECT_SHOP_LACK_MONEY, Events.MESSAGE_CHAT_EJECT_WORLD_LACK_MONEY } do
    self:Listen(lack, function() PanelMgr.CheckShow(Mox.GUI.PanelId.SHOP_MAIN, 'Gold') end)
  end
end

function M:Refresh(view)
  local shop = Mox.Game.ShopItemMgr.Instance
  view:Show('Dot', #shop.m_ShopSupplyList > 0 or Wares.KnowsTheGame() and (shop:IsShowMainNew() or Mox.Manager.LoginActMgr.Instance:CanGetGift()))
end

return M
