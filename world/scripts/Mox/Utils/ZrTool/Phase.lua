-- For a LuaSceneEvent: enters the PhasedLoadingEvent beside it, which no room does by itself.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(_, _, event) event.gameObject:GetComponent(typeof(Mox.Share.PhasedLoadingEvent)):OnEnter() end)
