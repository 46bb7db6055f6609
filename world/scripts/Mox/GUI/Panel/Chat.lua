-- The chat. Return sends what the player has typed, and closes the window when he has typed nothing. It may be opened with the number of a
-- channel, or with something to write. What he types always goes into its field: where he can't send it, it stays there, and he is told why.
local Channels = require 'Mox/Manager/Channels'
local ChatLines = require 'Mox/GUI/Panel/ChatLines'
local Items = require 'Mox/GUI/Items'
local Links = require 'Mox/Manager/Links'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local Fights = Mox.Engine.FightManager
local Pause = 1.5   -- seconds
local Twice = 0.8    -- who sends the same line again so soon, in seconds, has only pressed twice: it is still on its way
local Faces = { 1, 2, 3, 4, 5, 6, 7, 8 }

local Window = require 'Mox/GUI/Engine/Window'
local M = Window.Define()

function M:Build(view)
  self.channel, self.lines = Channels.World, ChatLines.New(view:Part('Window/Lines'))
  self.field = view:Field('Field', function(text) if text == '' then self:Close() else self:Send() end end)
  view:Click('Send', function() self:Send() end)
  view:Grid('Faces', Faces, function(face, number) face:Sprite('Sign', ('%03d'):format(number)) end, function(number) self:Write('#' .. number) end)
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

-- What the player has typed and not sent is kept, even when the game ends. Each player finds only his own words.
local function unsent() return 'unsent' .. tostring(Data.myId) end

function M:Open(tab)
  self.field.Value = Engine.Prefs.GetString(unsent(), '')
  local news = Channels.Clan:HasUnread() and 2 or Channels.World:HasUnread() and 1
  local words = type(tab) == 'string' and tab
  if words then tab = nil end
  if tab or news then self.view:ChooseTab('Tabs', tab or news) end
  self:Turn(self.view, self.channel)
  if words then self:Write(words) end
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
  local isHis = self.channel == Channels.World or Mox.Manager.ClanMgr.Instance.MyClanInfo
  self.objection = not isHis and T'You are in no clan.' or not Channels.CanWrite() and Channels.WayToWrite()
  view:Dull('Send', self.objection)
  view:Show('Alone', not isHis)
  view:Show('Far', isHis and not Channels.CanWrite())
  view:Text('Far/Text', Channels.CanRead() and Channels.WayToWrite()
    or T'Out here word travels by pigeon. Make a pigeon perch (K) and set it up at home (B) to read it. Upgrade it to a dovecote, and you can write, too.')
  self.field.Hint = self.objection and T"You can't write from here" or T'Say something'
  self:Yield()
  self.lines:Show(Channels.CanRead() and self.channel:Lines() or {})
  if Channels.CanRead() then self.channel:MarkRead() end
  for _, channel in ipairs(Channels) do view:Show('Tabs/' .. channel.name .. '/Dot', channel:HasUnread()) end
end

-- The window yields to a fight and to a step as long as no words could be lost by that.
function M:Yield()
  Mox.GUI.GuiMgr.panelCache:GetUICacheEntry(self.id).yields = self.field.Value == ''
end

-- When somebody is after the hero while the player isn't typing, the field gives the keys back to the game. Clicking the field again counts as typing.
-- The quiet after a fight takes them from nobody: what he typed then would be lost.
function M:Update()
  local now, field = Engine.Clock.RealNow, self.field
  if field.Value ~= self.typed or not self.hadField then
    self.typed, self.typedAt = field.Value, now
    if self.isOpen then Engine.Prefs.SetString(unsent(), field.Value) end   -- it is emptied while the window fades
    self:Yield()
  end
  self.hadField = field.IsSelected
  if self.hadField and now - self.typedAt > Pause and Fights.IsInFight and Fights.IsHunted then field.IsSelected = false end
end

-- When the player closes the window himself, he doesn't want his words any more.
function M:Close()
  self.field.Value = ''
  Window.Close(self)
end

-- Lines and field are emptied, since another player may log in before the window opens again. If something else has closed it, as the hero's death
-- does, the player finds his words there when he opens it again.
function M:Closed()
  Engine.Prefs.SetString(unsent(), self.field.Value)
  self.lines:Show({})
  self.field.Value, self.sent = '', nil
  Messages.SendMessage(Events.BC_MESSAGE_CLOSE_CHAT_MAIN)
end

return M
