-- A question or a notice. The client's lists count from 0.
local View = require 'Mox/GUI/Engine/View'
local Items = require 'Mox/GUI/Items'
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local Id = Mox.GUI.PanelId

local Ok, Cancel = '1000241', 'Cancel'
local QuickSeconds = 0.35
local ReadSeconds = 1.5

local M = {}
M.__index = M

function M.New() return setmetatable({}, M) end

-- How each panel's list is read: title, text, what goes into the text, texts of the buttons, only one button,
-- the event to raise on "yes", what to picture, whether the box stays after that, and a function that hears the answer.
local read = {
  [Id.MESSAGE] = function(slot)
    return { title = slot(1), text = slot(3), values = { slot(11), slot(12), slot(13) }, yes = slot(9), no = slot(10),
      single = slot(2) == true, event = slot(4), things = slot(5), stays = slot(14), listener = slot(15) }
  end,
  -- Slot 2 is an item that the question is about.
  [Id.CHAT_MESSAGE] = function(slot)
    return { title = slot(1), text = slot(3), values = {}, yes = slot(4), event = slot(5) }
  end,
}

-- Shows the newest of what is asked.
function M:Refresh()
  local view, asked = self.view, self.waiting[#self.waiting]
  view:Text('Window/Title', View.Say(asked.title))
  view:Text('Window/Text', asked.said)
  view:Show('Window/Things', asked.things)
  view:Repeat('Window/Things', Items.Parse(asked.things or ''), function(slot, thing) slot:Slot('', thing) end)
  view:Text('Window/Yes/Label', View.Say(asked.yes or Ok))
  view:Text('Window/No/Label', View.Say(asked.no or Cancel))
  view:Show('Window/No', not asked.single)
  -- A key may put a notice away, but agrees to nothing that could be regretted.
  local byKey = asked.single == true or asked.byKey == true
  view:Show('Window/Yes/Key', byKey)
  view:Component('Window/Yes', Engine.KeyTwin).Enabled = byKey
  view:Show('Window/Close', asked.single or not asked.listener)   -- whoever waits for an answer needs one
  -- Escape twice in a moment ends the game, so the question that the first one brings leaves the second alone.
  local twin = view:Component('Window/Close', Engine.KeyTwin)
  twin.Enabled = tonumber(asked.event) ~= Events.BC_GAME_QUIT
  if not twin.Enabled then
    Routines.Start(function()
      Routines.Wait(QuickSeconds)
      if self.waiting[#self.waiting] == asked then twin.Enabled = true end
    end)
  end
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
  if asked.listener then asked.listener(confirmed) end
  if confirmed and asked.agreed then asked.agreed() end
end

function M:Awake(go)
  local view = View.New(go)
  self.view, self.waiting = view, {}
  view:Click('Window/Yes', function() self:Answer(true) end)
  -- Most notices follow a dialogue, which Space reads on.
  view:Component('Window/Yes', Engine.KeyTwin).Names = 'Enter Space'
  view:Click('Window/No', function() self:Answer(false) end)
  -- To close a notice is to have read it.
  view:Click('Window/Close', function() self:Answer(self.waiting[#self.waiting].single == true) end)
end

-- For scripts: agreed() is called when the player presses the button with the text yes, or byKey also its key.
function M.Ask(title, text, yes, agreed, byKey)
  PanelMgr.CheckShow(Id.MESSAGE, { title = title, text = text, values = {}, yes = yes, agreed = agreed, byKey = byKey })
end

-- A question about the connection is out of date when the connection is back.
function M.Hide() PanelMgr.Close(Id.MESSAGE) end

-- A message that comes while another shows covers it until it is answered. The same one twice counts once.
function M:OnShow(message)
  local data = message.data
  local asked = type(data) == 'table' and data.values and data or read[message.panelId](function(i) return i < #data and data[i] or nil end)
  asked.said = View.Say(asked.text, table.unpack(asked.values, 1, 3))
  for i = #self.waiting, 1, -1 do
    if self.waiting[i].said == asked.said then table.remove(self.waiting, i) end
  end
  table.insert(self.waiting, asked)
  self.id, self.since = message.panelId, Engine.Clock.UnscaledTime
  self:Refresh()
end

-- A notice that a danger takes away after he could read it counts as read: his hand may have been on the way to "OK".
function M:OnClose(message)
  local asked = self.waiting[#self.waiting]
  self.waiting = {}
  if message.data == 'interrupted' and asked.single and Engine.Clock.UnscaledTime - self.since > ReadSeconds then M.Tell(asked, true) end
end

return M
