-- When a player has arrived for the first time: ends the game if this client is too old, or else asks for the server's announcement.

local English = 0
local askedFor

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  if Data:CheckHasEnteredNewerVersion() or askedFor == Data.myId then return end
  askedFor = Data.myId
  Data:SendMessageForGMMessage(English)
end)

return {}
