-- Carries the camera along a path, laid at a point or else at the hero. He waits for the end of one that comes back.
local Event = require 'Mox/Utils/ZrTool/Event'

local Loading = 0.3   -- seconds in which the path may not have begun

return Event.Define(function(data, tool)
  local at, began = data.position and Event.Place(data.position).Position or Engine.Vector3.New(0, 0, 0), Engine.Clock.Time
  tool:PlayCameraAni(data.cameraAni, data.isHideUI, data.isResetUI, data.isResetCamera, at)
  if data.isResetCamera then Event.HoldHero(function() return Engine.Clock.Time < began + Loading or Event.Camera().animationPlaying end) end
end)
