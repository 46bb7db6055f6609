-- Shows notices one at a time, in the order in which the client keeps them. The name of a place shows when the loading screen has gone. While the hero
-- walks somewhere by himself, a text says so; it goes when he is there.
local Type = Mox.GUI.NoticeUIMsgQueueType

local queue = Mox.GUI.NoticeUIMsgQueue.New()

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function() queue:CheckShowQueue(Type.CAMP_LOGO) end)
Messages.AddMessageListener(Events.ON_PLAYER_NAV_START, function() Mox.Utils.LuaUtils.NavToNpc(0) end)

return queue
