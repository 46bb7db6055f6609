-- The scripts' side of the panels that the client opens after the log-in, one after the other.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Piece = require 'Mox/GUI/Engine/Piece'
local Window = require 'Mox/GUI/Engine/Window'
local GameDataMgr, Prefs = Mox.Engine.GameDataMgr, Engine.Prefs

local Day, Enough = 86400, 2

local M = {}
local awaited   -- the panel for which the client waits

local function own(key) return key .. GameDataMgr.Instance.myId end

local function goOn()
  awaited = nil
  Messages.SendMessage(Events.MESSAGE_LOGIN_END_OPEN_NEXT_PANEL)
end

-- On his first day a player has enough to take in: the two settings that the client goes by are set so that it opens nothing.
Messages.AddMessageListener(Events.LOGIN_FINISH, function()
  local game = GameDataMgr.Instance
  local isFirstDay = game:GetClientSeconds() < game.myProfile.regTime + Day
  Prefs.SetInt(own 'NewerGuideOperationPanelTip_', isFirstDay and Enough or Prefs.GetInt(own 'welcomedBack_', 0))
  if isFirstDay then Prefs.DeleteKey('sevenDaysRewardPanelSkip') end
end)

-- A lost line has taken the panel away.
Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  if awaited and not PanelMgr.IsOpen(awaited) then goOn() end
end)

function M.CountWelcome() Prefs.SetInt(own 'welcomedBack_', Prefs.GetInt(own 'welcomedBack_', 0) + 1) end

-- What the script of such a panel starts from. Opened from a button it is given some data; the client gives none.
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
