-- Moves the camera to a point and, if resetCamera is set, back again afterwards.
local resetTime   -- not shared, since each event runs this file separately

local M = Event.Define(function(data, tool, event)
  resetTime = data.resetCamera and data.resetTime
  tool:TweenCameraPoint(Event.Place(data.position), data.changeDuration, data.easeType, event)
end)

function M.SetCameraPosition(_, position) Event.Tool():CameraPointSetPosition(position) end
function M.SetCameraEulerAngles(_, angles) Event.Tool():CameraPointSetEulerAngles(angles) end

function M.CameraTweenComplete()
  if resetTime then Event.Tool():CameraPointComplete(resetTime) end
end

return M
