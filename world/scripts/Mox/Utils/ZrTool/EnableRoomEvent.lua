-- Switches a room on or off. While it is off, its events do nothing.
return Event.Define(function(data) Event.Part(data.targetRoom, Mox.Share.SceneRoom):EnableRoom(data.isEnableTarget) end, 'lasts')
