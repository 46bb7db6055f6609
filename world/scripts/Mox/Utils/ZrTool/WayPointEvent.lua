-- Names a point to the tool, which shows none; after the duration the hero's route tips end.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data, tool)
  tool:SetWayPoint(Event.Place(data.Position))
  Event.Wait(data.duration)
  tool:StopWayPoint()
end)
