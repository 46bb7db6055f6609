-- The window of one of the two gift offers. It closes when the player has bought the offer, or when its time is up.
local View = require 'Mox/GUI/Engine/View'
local Gifts = require 'Mox/GUI/Shop/Gifts'
local Items = require 'Mox/GUI/Items'
local Wares = require 'Mox/GUI/Shop/Wares'

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  view:Click('Buy', function() Wares.Buy(self.offer) end)
  for id, gift in pairs(Gifts.Panels) do
    self:Listen(gift.event, function(message)
      if id ~= self.id then return end
      local manager = gift.manager.Instance
      if manager:CanShowGift() and manager.ExchangeId == self.offer then view:Text('Time', View.ShortTime(message.Body or '')) else self:Close() end
    end)
  end
end

function M:Open(time)
  self.offer = Gifts.Panels[self.id].manager.Instance.ExchangeId
  self.view:Show('Ends', Wares.KnowsTheGame())
  self.view:Text('Time', View.ShortTime(time or ''))
end

function M:Refresh(view)
  local row = Config.Exchange[self.offer]
  local goods = Items.Parse(row.Item)
  view:Text('Window/Title', View.Say(row.Name))
  view:Text('About', T('%s gold right away, and in the shop under Supplies: %s.', row.Golddoller, Wares.InWords(goods)))
  table.insert(goods, 1, { icon = Wares.Coins, count = row.Golddoller })
  view:Repeat('Contents', goods, function(slot, one) slot:Slot('', one) end)
  view:Text('Buy', Wares.Price(self.offer))
end

return M
