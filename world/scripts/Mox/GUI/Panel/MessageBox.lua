-- A question or a notice. The client's list counts from 0:
-- 1 title, 2 only one button, 3 text, 4 event to raise on "yes", 9 and 10 texts of the buttons, 11 to 13 go into the text,
-- 15 a function that hears the answer.
local View = require 'Mox/GUI/Engine/View'
local Messages = require 'Mox/Manager/MessageManager'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Id = Mox.GUI.PanelId

local M = {}
function M.New() return M end   -- there is one such panel

local view, event, listener
local yesPlace

local function answer(confirmed)
  local raised, told = event, listener
  event, listener = nil, nil
  PanelMgr.Close(Id.MESSAGE)
  if confirmed and raised and raised ~= 0 then Messages.SendMessage(raised) end
  if told then told(confirmed) end
end

function M:Awake(go)
  view = View.New(go)
  yesPlace = view:Find('Window/Yes').transform.localPosition
  view:Click('Window/Yes', function() answer(true) end)
  view:Click('Window/No', function() answer(false) end)
  view:Click('Window/Close', function() answer(false) end)
end

-- A question about the connection is out of date when the connection is back.
function M.Hide() PanelMgr.Close(Id.MESSAGE) end

function M:OnShow(message)
  local data = message.data
  local function slot(i) return i < #data and data[i] or nil end
  local single = slot(2) == true
  event, listener = tonumber(slot(4)), slot(15)
  view:Text('Window/Title', View.Say(slot(1)))
  view:Text('Window/Text', View.Say(slot(3), slot(11), slot(12), slot(13)))
  view:Text('Window/Yes/Label', View.Say(slot(9) or '1000241'))
  view:Text('Window/No/Label', View.Say(slot(10) or '1000295'))
  view:Show('Window/No', not single)
  view:Show('Window/Close', not listener)   -- who waits for an answer needs one
  view:Find('Window/Yes').transform.localPosition = single and Engine.Vector3.New(0, yesPlace.y, 0) or yesPlace
end

return M
