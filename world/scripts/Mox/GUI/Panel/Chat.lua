-- The chat. Return sends the message but never closes the window, or the next letters would steer the hero. The window can be opened with a channel's number,
-- or with a text to write. What the player types always goes into the field, even in a fight. If it can't be sent, it stays there, and he is told why.
local Channels = require 'Mox/Manager/Channels'
local ChatLines = require 'Mox/GUI/Panel/ChatLines'
local Items = require 'Mox/GUI/Items'
local Links = require 'Mox/Manager/Links'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local Twice = 0.8    -- sending the same line again within so many seconds is a double press, while the first is still on its way
local Small = { Width = 520, Height = 344 }   -- how wide the window is, and how high the list of lines
local Gap = 12   -- between the parts of the window
local InFront, Usual = 330, 200   -- depths: in front of dialogues and lessons, but behind questions and what a link opens; and the same as other windows
local Faces = { 1, 2, 3, 4, 5, 6, 7, 8 }

local Window = require 'Mox/GUI/Engine/Window'
local M = Window.Define()
M.fillsPage, M.width, M.height = false, Small.Width, Small.Height

-- A message that hasn't been sent is kept, even when the game closes, but only for the player who typed it.
local function unsent() return 'unsent' .. tostring(Data.myId) end

local function isInClan() return Mox.Manager.ClanMgr.Instance.MyClanInfo ~= nil end

function M:Build(view)
  self.channel, self.lines = Channels.World, ChatLines.New(view:Part('Window/Lines'))
  self.field = view:Field('Field', function() self:Send() end)
  self.field.onChange = function()
    if self.isOpen then Engine.Prefs.SetString(unsent(), self.field.Value) end
  end
  view:Click('Window/Page', function()
    self:FillPage(not self.fillsPage)
    self.field.IsSelected = true
  end)
  view:Click('Send', function() self:Send() end)
  view:Grid('Faces', Faces, function(face, number) face:Sprite('Sign', ('%03d'):format(number)) end, function(number) self:Write('#' .. number) end)
  view:Click('Here', function() self:Write(Links.Here()) end)
  view:Click('Find', function()
    self:Close()
    PanelMgr.CheckShow(Mox.GUI.PanelId.UNION_ESTABLISH_PANEL)
  end)
  view:Tabs('Tabs', function(tab) self:Turn(view, Channels[tab]) end)
  for _, channel in ipairs(Channels) do
    self:Listen(channel.heard, function() self:Heard(view, channel) end)
    self:On(channel.heard, channel.translated)
  end
  self:On(Events.MESSAGE_ENTER_CLAN_STATE_UPDATE, Events.MESSAGE_CHAT_FURNITURE_UPDATE)
  self:Listen(Events.MESSAGE_CHAT_REFRESH_CELL_FINISHED, function(message) self.lines:Sized(message.Body[0], message.Body[1]) end)
end

function M:Open(tab)
  self.field.Value = Engine.Prefs.GetString(unsent(), '')
  -- Unread public lines don't switch the tab: a player who last wrote to his clan would send his next line to everyone.
  local news = Channels.Clan:HasUnread() and 2
  local words = type(tab) == 'string' and tab
  if words then tab = nil end
  self.view:ChooseTab('Tabs', tab or news or isInClan() and self.channel.type + 1 or 1)
  self:Turn(self.view, self.channel)
  if words then self:Write(words) end
end

-- Lets the chat fill the game's window, for players who chat while doing other work. The window turns upright if it can, and the game behind it stops moving.
function M:FillPage(on)
  if on == self.fillsPage then return end
  self.fillsPage = on
  self.view:Color('Page/Sign', on and 'accent' or 'dim')
  self.view:Show('Curtain', on)
  Data:ChangeSimpleChatState(on)
  if on then Data.gameViewManager:ChangeOrientationForSimpleChat() else Data.gameViewManager:ResetOrientationFromSimpleChat() end
end

-- How much height the list gives up for a note at the bottom.
local function roomForNote(view)
  for _, note in ipairs { 'Alone', 'Far' } do
    if view:Find(note).ActiveSelf then return view:Component(note, Engine.Widget).Height + Gap end
  end
  return 0
end

function M:Update()
  -- The player may write during a dialogue, and has to see what he types.
  self.view:Component('', Engine.Panel).Depth = self.field.IsSelected and InFront or Usual
  -- If the hero is attacked or has died, the player has to see the game.
  if self.fillsPage and (Mox.Engine.FightManager.IsInFight or PanelMgr.IsOpen(Mox.GUI.PanelId.DEAD)) then self:FillPage(false) end
  -- A full screen can't be turned upright, so the chat asks for the whole screen, and the layout shrinks it to the room there is.
  local size = self.fillsPage and self.view:Component('', Engine.Widget) or Small
  local width, height = size.Width, size.Height - roomForNote(self.view)
  if width == self.width and height == self.height then return end
  self.width, self.height = width, height
  self.lines:KeepingTheEnd(function()
    self.view:Component('Window', Engine.Widget).Width = width
    self.view:Component('Window/Lines', Engine.Widget).Height = height
    Engine.Layouts.Settle(self.view.go)
  end)
end

function M:Write(words)
  self.field.IsSelected = true
  self.field:Insert(words .. ' ')
end

function M:Turn(view, channel)
  self.channel = channel
  self.lines:Show({})
  view:ScrollToTop('Window/Lines')
  self:Refresh(view)
  self.field.IsSelected = true
end

function M:Send()
  self.field.IsSelected = true
  if self.objection then return Items.Tell(self.objection) end
  if not self.field.Value:find('%S') then return end
  local now = Engine.Clock.RealNow
  if self.field.Value == self.sent and now - self.sentAt < Twice then return end
  self.sent, self.sentAt = self.field.Value, now
  self.channel:Say(Links.Sent(self.sent))
end

-- Empties the field when the sent line has come back from the server. If the server refuses it, the text is still there.
function M:Heard(view, channel)
  local newest, typed = channel:Newest(), self.field.Value
  if not (self.sent and newest and Channels.IsOwn(newest)) then return end
  if typed:sub(1, #self.sent) == self.sent then self.field.Value = typed:sub(#self.sent + 1) end
  self.sent = nil
  view:ScrollToEnd('Window/Lines')
end

function M:Refresh(view)
  local isHis = self.channel == Channels.World or isInClan()
  self.objection = not isHis and T'You\'re not in a clan.' or not Channels.CanWrite() and T"You can't write from here"
  view:Dull('Send', self.objection)
  view:Show('Alone', not isHis)
  view:Show('Far', isHis and not Channels.CanWrite())
  view:Text('Far/Text', Channels.CanRead() and T'To write from out here, upgrade your pigeons to a dovecote: press B at home and click them.'
    or T'Out here, word travels by pigeon. To read the chat, craft a pigeon perch (K) and set it up at home (B). To write as well, upgrade it to a dovecote.')
  self.field.Hint = self.objection or self.channel == Channels.Clan and T'Message your clan' or T'Say something'
  self.lines:Show(Channels.CanRead() and self.channel:Lines() or {})
  if Channels.CanRead() then self.channel:MarkRead() end
  for _, channel in ipairs(Channels) do view:Show('Tabs/' .. channel.name .. '/Dot', channel:HasUnread()) end
end

-- If the player closes the window himself, his unsent message is discarded.
function M:Close()
  self.field.Value = ''
  Window.Close(self)
end

-- Lines and field are emptied, since another player may log in before the window opens again. If something
-- else closed the window, such as the hero's death, the player finds his message when he opens it again.
function M:Closed()
  self:FillPage(false)
  self.lines:Show({})
  self.field.Value, self.sent = '', nil
  Messages.SendMessage(Events.BC_MESSAGE_CLOSE_CHAT_MAIN)
end

return M
