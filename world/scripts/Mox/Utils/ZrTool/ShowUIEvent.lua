-- Shows the player the stick until he walks, or until another such event ends that.
return Event.Define(function(data)
  Event.guidesWalk = data.isShow
  while Event.guidesWalk and Event.Hero() and Event.Hero().Stands do
    Event.LightUp('Joystick/Base')
    Event.Wait(1.6)
  end
end)
