-- Makes the camera look at a point some metres north of the hero.
return Event.Define(function(data, tool)
  tool:CameraTargetOffset(data.cameraSmoothingTime, data.cameraSmoothingSpeed, data.cameraTargetOffset)
  -- The call above only sets the offset; this one applies it.
  Event.Camera():SwitchTargetOffset(true)
  Event.FollowAsUsual()
end)
