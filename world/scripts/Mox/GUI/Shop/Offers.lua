-- The buttons of what is to be had for a while, each with its time.
local Events = require 'Mox/Generated/EventConstants'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Gifts = require 'Mox/GUI/Shop/Gifts'
local Wares = require 'Mox/GUI/Shop/Wares'
local LoginActMgr, Id = Mox.Manager.LoginActMgr, Mox.GUI.PanelId

local Week = 7

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  self.times = {}
  local function offer(button, event, panel)
    view:Click(button, function() PanelMgr.CheckShow(panel, self.times[button] or '') end)
    self:Listen(event, function(message)
      if self.times[button] == message.Body then return end
      self.times[button] = message.Body
      view:Text(button .. '/Time', Wares.Brief(message.Body))
      self:Refresh(view)
    end)
  end
  for id, gift in pairs(Gifts) do offer(gift.button, gift.event, id) end
  offer('Week', Events.MESSAGE_LOGIN_ACT_STATE, Id.SEVEN_DAY_PANEL)
  self:On(Events.MESSAGE_LOGIN_ACT_ITEM_STATE)
end

function M:Refresh(view)
  for _, gift in pairs(Gifts) do view:Show(gift.button, gift.manager.Instance:CanShowGift()) end
  local week = LoginActMgr.Instance
  view:Show('Week', week.CurrentDay < Week)
  view:Show('Week/Dot', week:CanGetGift())
  view:Show('Week/Time', not week:CanGetGift())
end

return M
