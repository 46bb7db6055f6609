-- Opens, shuts or locks a door. If the door is already doing that, its movement doesn't restart.
return Event.Define(function(data)
  local door = Event.Part(data.door, Mox.Share.SceneDoorController)
  if door.State ~= data.doorType then door:SetDoorState(data.doorType, true) end
end, 'lasts')
