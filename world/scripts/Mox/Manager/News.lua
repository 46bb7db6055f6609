-- When a player first arrives, ends the game if this client is too old; otherwise asks for the server's announcement.

local English = 0
local askedFor

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  if Data:CheckHasEnteredNewerVersion() or askedFor == Data.myId then return end
  askedFor = Data.myId
  Data:SendMessageForGMMessage(English)
end)

return {}
