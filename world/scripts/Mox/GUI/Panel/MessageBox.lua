-- Shows a question or a notice. Lists that the client passes count from 0.
local View = require 'Mox/GUI/Engine/View'
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Id = Mox.GUI.PanelId

local Ok, Cancel = '1000241', 'Cancel'
local ReadSeconds = 1.5

local M = {}
M.__index = M

function M.New() return setmetatable({ waiting = {} }, M) end

-- How to read the list that the client passes to each of these panels: title, text, values for the text, texts of the buttons, whether there is only
-- one button, the event for "yes", what to picture, whether the box stays open after that, and a function for "no".
local read = {
  [Id.MESSAGE] = function(slot)
    return { title = slot(1), text = slot(3), values = { slot(11), slot(12), slot(13) }, yes = slot(9), no = slot(10),
      single = slot(2) == true, hasToChoose = slot(6) == true, event = slot(4), things = slot(5), stays = slot(14), declined = slot(15) }
  end,
  -- Slot 2, the item that the question is about, isn't shown.
  [Id.CHAT_MESSAGE] = function(slot)
    return { title = slot(1), text = slot(3), values = {}, yes = slot(4), event = slot(5) }
  end,
}

-- An optional question belongs to the place where it came up, and closes when the player leaves it. Notices stay, and so do questions that need an answer.
function M:Update()
  local asked = self.waiting[#self.waiting]
  if asked and asked.place ~= Data.CurrentRaidId and not (asked.single or asked.hasToChoose) then self:Answer(false) end
end

-- Shows the latest message.
function M:Refresh()
  local view, asked = self.view, self.waiting[#self.waiting]
  view:Text('Window/Title', View.Say(asked.title))
  view:Text('Window/Text', asked.said)
  view:Show('Window/Things', asked.things)
  view:Repeat('Window/Things', Items.Parse(asked.things or ''), function(slot, thing) slot:Slot('', thing) end)
  view:Text('Window/Yes/Label', View.Say(asked.yes or Ok))
  view:Text('Window/No/Label', View.Say(asked.no or Cancel))
  view:Show('Window/No', not asked.single)
  -- A key may close a notice, but must not agree to something that the player could regret.
  local byKey = asked.single == true or asked.byKey == true
  view:Show('Window/Yes/Key', byKey)
  view:Component('Window/Yes', Engine.KeyTwin).Enabled = byKey
  if not byKey then Engine.Sight.NoteCome(view:Find('Window/Yes')) end
  -- Walking, or a key that opens another window, presses the cross. That must neither choose for the player nor end the game.
  local endsGame = asked.single and (tonumber(asked.event) == Events.BC_GAME_QUIT or tonumber(asked.event) == Events.BC_DELAY_GAME_QUIT)
  view:Show('Window/Close', not (asked.hasToChoose or endsGame))
  -- Pressing Escape twice quickly ends the game. The first press opens this question, which mustn't take the second one.
  view:Component('Window/Close', Engine.KeyTwin).Enabled = tonumber(asked.event) ~= Events.BC_GAME_QUIT
end

function M:Answer(confirmed)
  local asked = self.waiting[#self.waiting]
  if not (confirmed and asked.stays) then table.remove(self.waiting) end
  if #self.waiting > 0 then self:Refresh() else PanelMgr.Close(self.id) end
  M.Tell(asked, confirmed)
end

function M.Tell(asked, confirmed)
  local event = tonumber(asked.event)
  if confirmed and event and event ~= 0 then Messages.SendMessage(event) end
  if not confirmed and asked.declined then asked.declined() end
  if confirmed and asked.agreed then asked.agreed() end
end

function M:Awake(go)
  local view = View.New(go)
  self.view = view
  view:Click('Window/Yes', function() self:Answer(true) end)
  view:Click('Window/No', function() self:Answer(false) end)
  -- Closing a notice counts as having read it.
  view:Click('Window/Close', function() self:Answer(self.waiting[#self.waiting].single == true) end)
end

-- Lets scripts ask a question. agreed() is called when the player presses the button labelled "yes". With byKey, that button also has a key.
function M.Ask(title, text, yes, agreed, byKey)
  PanelMgr.CheckShow(Id.MESSAGE, { title = title, text = text, values = {}, yes = yes, agreed = agreed, byKey = byKey })
end

-- Closes the question about a lost connection once the connection is back.
function M.Hide() PanelMgr.Close(Id.MESSAGE) end

-- A new message covers the current one until the player has answered it. If the same message comes twice, it is shown once.
function M:OnShow(message)
  local data = message.data
  local asked = type(data) == 'table' and data.values and data or read[message.panelId](function(i) return i < #data and data[i] or nil end)
  asked.said = View.Say(asked.text, table.unpack(asked.values, 1, 3))
  for i = #self.waiting, 1, -1 do
    if self.waiting[i].said == asked.said then table.remove(self.waiting, i) end
  end
  table.insert(self.waiting, asked)
  asked.place = Data.CurrentRaidId
  self.id, self.since = message.panelId, Engine.Clock.UnscaledTime
  self:Refresh()
end

-- If danger closes a notice after the player has had time to read it, it counts as read: he may have been about to press "OK".
function M:OnClose(message)
  local asked = self.waiting[#self.waiting]
  self.waiting = {}
  if message.data == 'interrupted' and asked.single and Engine.Clock.UnscaledTime - self.since > ReadSeconds then M.Tell(asked, true) end
end

return M
