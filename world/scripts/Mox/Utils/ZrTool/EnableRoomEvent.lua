-- Switches a room on or off. The events of one that is off do nothing.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data) Event.Part(data.targetRoom, Mox.Share.SceneRoom):EnableRoom(data.isEnableTarget) end, 'lasts')
