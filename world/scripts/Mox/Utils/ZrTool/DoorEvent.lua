-- Opens, shuts or locks a door.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data) Event.Part(data.door, Mox.Share.SceneDoorController):SetDoorState(data.doorType, true) end)
