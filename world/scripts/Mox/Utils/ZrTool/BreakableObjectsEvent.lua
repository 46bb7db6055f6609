-- Breaks a crate or another prop, unless the hero has broken it already. The server brings what falls out of it, when it hears that the hero stands here.
return Event.Define(function(data)
  local prop = Engine.Scenes.Find(data.breakableObjects, true)
  local breakable = prop and prop:GetComponent(typeof(Mox.Share.BreakableObjects))
  if breakable and not breakable.broken then breakable:Damage(breakable.Life) end
end)
