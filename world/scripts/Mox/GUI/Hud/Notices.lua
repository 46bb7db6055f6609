-- Shows notices one at a time, in the client's order. A place's name waits until the loading screen
-- has gone. While the hero is walking somewhere by himself, a text says so until he arrives.
local Type = Mox.GUI.NoticeUIMsgQueueType

local queue = Mox.GUI.NoticeUIMsgQueue.New()

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function() queue:CheckShowQueue(Type.CAMP_LOGO) end)
Messages.AddMessageListener(Events.ON_PLAYER_NAV_START, function() Mox.Utils.LuaUtils.NavToNpc(0) end)

return queue
