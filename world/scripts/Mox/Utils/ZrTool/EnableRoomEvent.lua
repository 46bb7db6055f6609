-- Switches a room on or off. While it is off, its events do nothing.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data) Event.Part(data.targetRoom, Mox.Share.SceneRoom):EnableRoom(data.isEnableTarget) end, 'lasts')
