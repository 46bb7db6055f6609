-- Breaks a crate or another prop, unless the hero has broken it already. The server isn't told, so nothing falls out of it.
return Event.Define(function(data)
  local prop = Engine.Scenes.Find(data.breakableObjects, true)
  local breakable = prop and prop:GetComponent(typeof(Mox.Share.BreakableObjects))
  if breakable and not breakable.broken then breakable:Damage(breakable.Life) end
end)
