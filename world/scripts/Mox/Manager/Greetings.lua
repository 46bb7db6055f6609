-- The panels that greet the player after log-in. The client requests them one after another.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Piece = require 'Mox/GUI/Engine/Piece'
local Window = require 'Mox/GUI/Engine/Window'
local Prefs = Engine.Prefs

local Day, Enough = 86400, 2

local M = {}
local awaited   -- the panel that must close before the client requests the next one

local function own(key) return key .. Data.myId end

local function goOn()
  awaited = nil
  Messages.SendMessage(Events.MESSAGE_LOGIN_END_OPEN_NEXT_PANEL)
end

-- A new player has enough to look at on his first day, so the client's two settings for these panels are set so that none opens.
Messages.AddMessageListener(Events.LOGIN_FINISH, function()
  local isFirstDay = Data:GetClientSeconds() < Data.myProfile.regTime + Day
  Prefs.SetInt(own 'NewerGuideOperationPanelTip_', isFirstDay and Enough or Prefs.GetInt(own 'welcomedBack_', 0))
  if isFirstDay then Prefs.DeleteKey('sevenDaysRewardPanelSkip') end
end)

-- If a lost connection has closed the panel, the client can move on to the next one.
Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  if awaited and not PanelMgr.IsOpen(awaited) then goOn() end
end)

function M.CountWelcome() Prefs.SetInt(own 'welcomedBack_', Prefs.GetInt(own 'welcomedBack_', 0) + 1) end

-- The base of such a panel's script. If a button opens the panel, it passes some data; the client passes none.
local Greeting = Window.Define()

function M.Define() return Piece.Define(Greeting) end

function Greeting:IsGreeting() return awaited == self.id end

function Greeting:OnShow(message)
  if message.data == nil then awaited = message.panelId end
  Window.OnShow(self, message)
end

function Greeting:Close()
  Window.Close(self)
  if self:IsGreeting() then goOn() end
end

return M
