-- It has a dot while something waits to be taken, or there is a box that he has not looked at.
local Events = require 'Mox/Generated/EventConstants'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build()
  self:On(Events.MESSAGE_SHOP_REFRESH_SUPPLY, Events.MESSAGE_SHOP_REFRESH_NEW_HINT)
  for _, lack in ipairs { Events.MESSAGE_CHAT_EJECT_SHOP_LACK_MONEY, Events.MESSAGE_CHAT_EJECT_WORLD_LACK_MONEY } do
    self:Listen(lack, function() PanelMgr.CheckShow(Mox.GUI.PanelId.SHOP_MAIN, 'Gold') end)
  end
end

function M:Refresh(view)
  local shop = Mox.Game.ShopItemMgr.Instance
  view:Show('Dot', #shop.m_ShopSupplyList > 0 or shop:IsShowMainNew())
end

return M
