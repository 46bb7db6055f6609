-- Makes the camera follow something else, or the hero again.
return Event.Define(function(data, tool)
  tool:CameraFixTargetChange(not data.moveBackToMe and Event.Place(data.target) or nil, data.focusInSpeed, data.moveBackToMe)
  -- Once it is there, the camera returns to its usual speed, even if an earlier event had set another one.
  Event.FollowAsUsual()
end)
