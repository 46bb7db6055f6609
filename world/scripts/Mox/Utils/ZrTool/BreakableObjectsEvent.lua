-- Breaks a prop, unless the hero has done so. What it holds would be the server's to give, which does not hear of it.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data)
  local prop = Engine.Scenes.Find(data.breakableObjects, true)
  local breakable = prop and prop:GetComponent(typeof(Mox.Share.BreakableObjects))
  if breakable and not breakable.broken then breakable:Damage(breakable.Life) end
end)
