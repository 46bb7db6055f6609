-- A question or a notice. The client's lists count from 0.
local View = require 'Mox/GUI/Engine/View'
local Messages = require 'Mox/Manager/MessageManager'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Id = Mox.GUI.PanelId

local M = {}
M.__index = M

function M.New() return setmetatable({}, M) end

-- How each panel's list is read: title, text, what goes into the text, texts of the buttons, only one button,
-- the event to raise on "yes", and a function that hears the answer.
local read = {
  [Id.MESSAGE] = function(slot)
    return { title = slot(1), text = slot(3), values = { slot(11), slot(12), slot(13) }, yes = slot(9), no = slot(10),
      single = slot(2) == true, event = slot(4), listener = slot(15) }
  end,
  -- Slot 2 is an item that the question is about.
  [Id.CHAT_MESSAGE] = function(slot)
    return { title = slot(1), text = slot(3), values = {}, yes = slot(4), event = slot(5) }
  end,
}

function M:Answer(confirmed)
  local asked = self.asked
  self.asked = {}
  PanelMgr.Close(self.id)
  local event = tonumber(asked.event)
  if confirmed and event and event ~= 0 then Messages.SendMessage(event) end
  if asked.listener then asked.listener(confirmed) end
end

function M:Awake(go)
  local view = View.New(go)
  self.view, self.asked = view, {}
  self.yesPlace = view:Find('Window/Yes').transform.localPosition
  view:Click('Window/Yes', function() self:Answer(true) end)
  view:Click('Window/No', function() self:Answer(false) end)
  view:Click('Window/Close', function() self:Answer(false) end)
end

-- A question about the connection is out of date when the connection is back.
function M.Hide() PanelMgr.Close(Id.MESSAGE) end

function M:OnShow(message)
  local data = message.data
  local asked = read[message.panelId](function(i) return i < #data and data[i] or nil end)
  self.id, self.asked = message.panelId, asked
  local view = self.view
  view:Text('Window/Title', View.Say(asked.title))
  view:Text('Window/Text', View.Say(asked.text, table.unpack(asked.values, 1, 3)))
  view:Text('Window/Yes/Label', View.Say(asked.yes or '1000241'))
  view:Text('Window/No/Label', View.Say(asked.no or '1000295'))
  view:Show('Window/No', not asked.single)
  view:Show('Window/Close', not asked.listener)   -- who waits for an answer needs one
  view:Find('Window/Yes').transform.localPosition = asked.single and Engine.Vector3.New(0, self.yesPlace.y, 0) or self.yesPlace
end

return M
