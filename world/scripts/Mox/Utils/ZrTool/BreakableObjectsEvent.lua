-- Breaks a crate or another prop, unless the hero has broken it already. Nothing falls out of it, since the server, which would drop things, isn't
-- told.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data)
  local prop = Engine.Scenes.Find(data.breakableObjects, true)
  local breakable = prop and prop:GetComponent(typeof(Mox.Share.BreakableObjects))
  if breakable and not breakable.broken then breakable:Damage(breakable.Life) end
end)
