-- Shows notices one at a time, in the order in which the client keeps them. The name of a place shows when the loading screen has gone.
local Type = Mox.GUI.NoticeUIMsgQueueType

local queue = Mox.GUI.NoticeUIMsgQueue.New()

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function() queue:CheckShowQueue(Type.CAMP_LOGO) end)

return queue
