-- Called when a player arrives for the first time: ends the game if this client is too old, and otherwise asks whether the server has an
-- announcement.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local GameDataMgr = Mox.Engine.GameDataMgr

local English = 0
local askedFor

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  local data = GameDataMgr.Instance
  if data:CheckHasEnteredNewerVersion() or askedFor == data.myId then return end
  askedFor = data.myId
  data:SendMessageForGMMessage(English)
end)

return {}
