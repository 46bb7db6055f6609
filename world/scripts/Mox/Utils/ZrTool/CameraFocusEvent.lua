-- Shows a place for a moment, and then the hero again.
return Event.Define(function(data, tool)
  tool:CameraFocus(data.focusInTime, data.focusStayTime, data.foxusOutTime, data.moveToTarget, Event.Object(data.target),
    data.hideUIType, data.moveBack, data.finalPath)
end)
