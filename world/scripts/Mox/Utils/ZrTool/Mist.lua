-- Used by a LuaSceneEvent: mist rises from the ground. It stays until the camera's HeightFog is switched off or the hero leaves the place.
local Height, Density, Seconds = 1.6, 0.6, 2.5

return Event.Define(function()
  local began = Engine.Clock.Time
  repeat
    coroutine.yield()
    local risen = math.min(1, (Engine.Clock.Time - began) / Seconds)
    Mox.Share.TriggerManager.Instance:SetGlobalfog(Height, Density * risen)
  until risen == 1
end)
