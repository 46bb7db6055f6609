-- Passes a point to the client, which shows nothing for it. After the duration the arrows along the hero's way end.
return Event.Define(function(data, tool)
  tool:SetWayPoint(Event.Place(data.Position))
  Event.Wait(data.duration)
  tool:StopWayPoint()
end)
