-- The speech bubbles of a chat channel. A line keeps its bubble as long as it is in the list, since sizing a bubble takes some frames.
local Channels = require 'Mox/Manager/Channels'
local Items = require 'Mox/GUI/Items'
local Theme = require 'Mox/GUI/Engine/Theme'
local View = require 'Mox/GUI/Engine/View'
local ChatController, Widget = Mox.Chat.ChatController, Engine.Widget

local Table = 'GameObject/Table'
local Sides, Foot, Parting = 32, 12, 6   -- room beside the texts, below the time, and for the line above a translation
local ForHush = 20                      -- room beside the name for the button that hides that player's messages
local BelowText = 6                     -- how much lower the time stands than where the client places it

local M = {}
M.__index = M

function M.New(view) return setmetatable({ view = view, cells = {}, made = 0, orders = 0 }, M) end

function M:NewCell(line)
  self.made = self.made + 1
  local go = self.view:Find('Content/Line'):Clone(self.view:Find('Content').transform)
  local cell = { view = View.New(go), index = self.made, isOwn = Channels.IsOwn(line), isHushed = Channels.IsHushed(line) }
  local view = cell.view
  go.name = 'Line' .. cell.index
  view:Component('', Widget).Alpha = 0
  view:Find('Order').name = tostring(cell.index)   -- the client finds the bubble by this name
  view:Click('Order', function()
    self.orders = self.orders + 1
    ChatController.Instance:TranslateMessage('line ' .. self.orders, line.Message)
  end)
  view:Show('Hush', not cell.isOwn)
  view:Sprite('Hush', cell.isHushed and 'Talk' or 'no_signal')
  view:Click('Hush', function()
    Channels.Hush(line, not cell.isHushed)
    if not cell.isHushed then Items.Tell(T('You\'ve muted %s', Engine.Label.Plain(line.Name))) end
    self:Show(self.lines)
  end)
  local bubble = view:Component('ChatBG', Widget)
  bubble.Color = cell.isOwn and Theme.accent:WithAlpha(0.22) or Theme.steel:WithAlpha(0.13)
  if cell.isOwn then bubble.Pivot = Engine.Side.TopRight end
  view:Plain('Sender', line.Name)
  view:Text('timeLabel', ChatController.Instance:GetTimeStringByData(line))
  view:Show('GameObject', not cell.isOwn)
  view:Component(cell.isOwn and 'ChatBG/ChatLabel' or Table .. '/ChatLabel', Mox.Chat.ChatText).text = cell.isHushed and '…' or line.Message
  return cell
end

local function translate(cell, text)
  if cell.translation == text then return end
  cell.translation = text
  cell.view:Plain('Translation/ChatLabel', text)
  cell.view:Show('Translation', text ~= '')
  cell.view:Show('Order', text == '' and not cell.isOwn and not cell.isHushed and ChatController.Instance.CanTranslate)
  ChatController.Instance:ResetChatCell(cell.view.go, cell.isOwn, cell.index, false, 0)
end

function M:Show(lines)
  local old = self.cells
  self.cells, self.lines = {}, lines
  for i = 0, #lines - 1 do
    local line = lines[i]
    local isHushed = Channels.IsHushed(line)
    local key = line.ID .. ' ' .. line.time .. ' ' .. line.Message .. (isHushed and ' hushed' or '')
    local cell = self.cells[key] or old[key] or self:NewCell(line)
    self.cells[key], old[key] = cell, nil
    cell.view.go.transform.SiblingIndex = cell.view.go.transform.Parent.ChildCount - 1
    translate(cell, (cell.isOwn or isHushed) and '' or line.TranslateMessage)
  end
  self:KeepingTheEnd(function()
    for _, cell in pairs(old) do cell.view.go:DestroyNow() end
  end)
end

-- Changes the list and keeps the newest line in view, unless the player has scrolled up to read.
function M:KeepingTheEnd(change)
  local follows = self.view:Component('', Engine.ScrollView).IsAtEnd
  change()
  if follows then self.view:ScrollToEnd('') end
end

-- The client has made the bubble as large as the line needs; name and translation may need more.
function M:Sized(go, isOwn)
  local view = View.New(go)
  local cell, bubble = view:Component('', Widget), view:Component('ChatBG', Widget)
  local function width(path) return view:Label(path).Width end
  local isTranslated = not isOwn and view:Find('Translation').ActiveSelf
  local text = width(isOwn and 'ChatBG/ChatLabel' or Table .. '/ChatLabel')
  local needed = math.max(text, math.min(width('Sender') + ForHush, 320), width('timeLabel'), isTranslated and width('Translation/ChatLabel') or 0) + Sides
  local more = isTranslated and Parting or not isOwn and -view:Label('Translation/ChatLabel').Height or 0
  local time, button = view:Find('timeLabel').transform, view:Find('ChatBG').transform
  button = button:GetChild(button.ChildCount - 1)
  -- The player's own bubble hangs from its right corner, so that it stays at the edge when the window's width changes.
  time.localPosition = Engine.Vector3.New(Sides / 2 - (isOwn and needed or 0), time.localPosition.y - more - BelowText, 0)
  button.localPosition = button.localPosition + Engine.Vector3.New(needed - bubble.Width, -more, 0)
  bubble.Width, bubble.Height = needed, bubble.Height + more + Foot
  self:KeepingTheEnd(function() cell.Height, cell.Alpha = bubble.Height, 1 end)
end

return M
