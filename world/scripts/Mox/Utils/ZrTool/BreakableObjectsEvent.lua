-- Breaks a crate or another prop, unless the hero has already broken it. When the server hears that the hero is here, it drops what was inside.
return Event.Define(function(data)
  local prop = Engine.Scenes.Find(data.breakableObjects, true)
  local breakable = prop and prop:GetComponent(typeof(Mox.Share.BreakableObjects))
  if breakable and not breakable.broken then breakable:Damage(breakable.Life) end
end)
