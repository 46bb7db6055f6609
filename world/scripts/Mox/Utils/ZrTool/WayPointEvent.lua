-- An arrow at the hero's feet leads him to a point, for some seconds or until he is there.
local Guide, Near = Mox.Manager.GuideLineMgr.Instance, 2

return Event.Define(function(data)
  local goal, ends = Event.Place(data.Position).Position, Engine.Clock.Time + data.duration
  Guide.WayPoint = goal
  while Engine.Clock.Time < ends and Engine.Vector3.Distance(Event.Hero().LocalPosition, goal) > Near do coroutine.yield() end
  Guide.WayPoint = nil
end)
