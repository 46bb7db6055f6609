-- Used by a LuaSceneEvent: starts the PhasedLoadingEvent on the same object, which no room starts by itself.
return Event.Define(function(_, _, event) event.gameObject:GetComponent(typeof(Mox.Share.PhasedLoadingEvent)):OnEnter() end)
