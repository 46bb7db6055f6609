-- What the shop's panels say about an offer, and how an offer is bought.
local View = require 'Mox/GUI/Engine/View'
local Items = require 'Mox/GUI/Items'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local ShopItemMgr, PayController = Mox.Game.ShopItemMgr, Mox.Pay.PayController

local FirstHour = 3600

local M = { Coins = 'gold_coins' }

-- Whether the player has played for an hour. Until then, the shop neither hurries him nor draws his attention.
function M.KnowsTheGame() return Data:GetClientSeconds() > Data.myProfile.regTime + FirstHour end

function M.EndsIn(time) return M.KnowsTheGame() and T('Ends in %s', View.ShortTime(time)) end

function M.InWords(goods)
  local words = {}
  for i, one in ipairs(goods) do words[i] = Items.Counted(one.item, one.count) end
  return table.concat(words, ', ')
end

-- What the goods would do for the hero, as lines to go below another text. For clothes
-- and weapons, it says what would get better or worse than with those he is wearing.
function M.Worth(goods)
  local lines = {}
  for _, one in ipairs(goods) do
    local change = Items.Change(one.item)
    local worth = change ~= '' and change or Items.Gives(one.item)
    if worth ~= '' then lines[#lines + 1] = '\n' .. (#goods > 1 and Items.Name(one.item) .. ':  ' or '') .. worth end
  end
  return table.concat(lines)
end

local function costsMoney(row) return (row.Productid or '') ~= '' end

function M.Price(id)
  local row, store = Config.Exchange[id], PayController.Instance
  if not costsMoney(row) then return T('%s gold', row.Price) end
  local price = store:GetPriceByProductId('', row.Productid)
  return price ~= '' and price or store:GetPriceByProductId(('%.2f'):format(row.Dollar), '')
end

local function offerGold(row)
  Mox.Manager.HeroMgr.RemarkWhenSeen(Ids.Chat.NO_MONEY)
  local text = T('It costs %d gold. You have %d.', row.Price, Data:GetTotalGold())
  MessageBox.Ask(T'Not enough gold', text, T'Get gold', function() Messages.SendMessage(Events.MESSAGE_CHAT_EJECT_SHOP_LACK_MONEY) end, true)
end

-- Buys an offer. If it costs real money, the store asks the player to confirm, so the game doesn't.
function M.Buy(id)
  local row = Config.Exchange[id]
  if costsMoney(row) then return PayController.Instance:StartCallBuyGold(row.Productid, id, '') end
  if not Data:IsGoldEnough(tonumber(row.Price)) then return offerGold(row) end
  local goods = Items.Parse(row.Item)
  MessageBox.Ask(View.Say(row.Name), T('%s for %s?', M.InWords(goods), M.Price(id)) .. M.Worth(goods), T'Buy',
    function() ShopItemMgr.Instance:BuyItemByDiamond(id) end)
end

return M
