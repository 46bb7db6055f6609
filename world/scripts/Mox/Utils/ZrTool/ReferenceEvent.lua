-- Makes the hero enter another room as well.
return Event.Define(function(data)
  Event.Wait(data.TargetRoomDelay)
  Event.Part(data.targetRoom, Mox.Share.SceneRoom):EnterRoom()
end, 'leads')
