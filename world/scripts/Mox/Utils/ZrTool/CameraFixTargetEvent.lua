-- Makes the camera follow something else, or the hero again.
return Event.Define(function(data, tool)
  tool:CameraFixTargetChange(not data.moveBackToMe and Event.Place(data.target) or nil, data.focusInSpeed, data.moveBackToMe)
  -- Once there, the camera takes its usual pace again, and not that of an earlier event that hasn't ended.
  Event.FollowAsUsual()
end)
