-- An arrow at the hero's feet points the way to a place: for some seconds, until he gets there, or until another such event names the next place.
local Guide, Near = Mox.Manager.GuideLineMgr.Instance, 2

return Event.Define(function(data)
  local goal, ends = Event.Place(data.Position).Position, Engine.Clock.Time + data.duration
  Guide.WayPoint, Event.wayPoint = goal, goal
  while Event.wayPoint == goal and Engine.Clock.Time < ends and Engine.Vector3.Distance(Event.Hero().LocalPosition, goal) > Near do coroutine.yield() end
  if Event.wayPoint == goal then Guide.WayPoint = nil end
end)
