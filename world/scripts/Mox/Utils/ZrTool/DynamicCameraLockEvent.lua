-- Keeps both a point and the hero in view. With an enemyId instead of the point, the camera follows only the hero again.
return Event.Define(function(d, tool)
  local eye = Event.Camera().mainCameraTransform.Position
  tool:DynamicCameraLock(d.fixedCameraDistance, d.maxOnScreenDistance, d.minOnScreenDistence, d.dynamicCameraLockIndex,
    d.dynamicCameraLockConstant, d.enemyId, d.cameraSmoothingSpeed, d.scenePoint and Event.Place(d.scenePoint))
  -- The call above moves the camera at once; this puts it back, so that it gets there smoothly.
  tool:CameraPointSetPosition(eye)
  Event.FollowAsUsual()
end)
