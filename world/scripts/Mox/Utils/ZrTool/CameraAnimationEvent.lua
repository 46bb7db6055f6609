-- Moves the camera along a path that starts at a point or at the hero. If the path leads back to him, he waits until the camera arrives.
local Loading = 0.3   -- seconds that the path may take to start

return Event.Define(function(data, tool)
  local at, began = data.position and Event.Place(data.position).Position or Engine.Vector3.New(0, 0, 0), Engine.Clock.Time
  tool:PlayCameraAni(data.cameraAni, data.isHideUI, data.isResetUI, data.isResetCamera, at)
  if data.isResetCamera then Event.HoldHero(function() return Engine.Clock.Time < began + Loading or Event.Camera().animationPlaying end) end
end)
