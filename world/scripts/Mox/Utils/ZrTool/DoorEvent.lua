-- Opens, shuts or locks a door. One that is so already goes on with its movement.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data)
  local door = Event.Part(data.door, Mox.Share.SceneDoorController)
  if door.State ~= data.doorType then door:SetDoorState(data.doorType, true) end
end, 'lasts')
