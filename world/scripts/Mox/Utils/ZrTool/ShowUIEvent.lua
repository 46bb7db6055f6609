-- Shows the player the stick until he has walked, or until another such event hides it.
local Step = 0.5   -- metres

return Event.Define(function(data)
  Event.guidesWalk = data.isShow
  local from = Event.Hero().LocalPosition
  while Event.guidesWalk and Event.Hero() and Engine.Vector3.Distance(Event.Hero().LocalPosition, from) < Step do
    Event.LightUp('Joystick/Base')
    Event.Wait(1.6)
  end
end)
