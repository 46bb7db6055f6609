-- Keeps a point in the picture together with the hero. With an enemyId instead of a point it lets go.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(d, tool)
  local eye = Event.Camera().mainCameraTransform.Position
  tool:DynamicCameraLock(d.fixedCameraDistance, d.maxOnScreenDistance, d.minOnScreenDistence, d.dynamicCameraLockIndex,
    d.dynamicCameraLockConstant, d.enemyId, d.cameraSmoothingSpeed, d.scenePoint and Event.Place(d.scenePoint))
  -- It glides from where it was, without the tool's cut.
  tool:CameraPointSetPosition(eye)
  Event.FollowAsUsual()
end)
