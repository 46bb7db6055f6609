-- At a player's first arrival: a client that is too old ends, any other asks whether the server has something to announce.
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
