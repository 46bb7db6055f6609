-- The client's own waiting panel, in the player's language.
local View = require 'Mox/GUI/Engine/View'
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'

local M = {}
function M.New() return M end   -- there is one such panel

local view

-- The client's part of the panel hears of it first and has set the text.
local function translate(message)
  if message.Body then view:Text('Plate/Text', View.Say(message.Body)) end
end

function M:Awake(go)
  view = View.New(go)
  Messages.AddMessageListener(Events.SHOW_WAITING_PANEL, translate)
end

function M:OnDestroy() Messages.RemoveMessageListener(Events.SHOW_WAITING_PANEL, translate) end

return M
