-- Turns the camera round the hero.
local M = Event.Define(function(d, tool, event)
  if not tool:NeedTweenCamera(d.RemainDistance, d.TargetDistance, d.deltaFixed, d.TargetHorizonAngle, d.TargetVerticalAngle,
    d.RemainHorizonAngle, d.RemainVerticalAngle) then return end
  local distance = d.RemainDistance and Data.cameraManager.cameraDistance or d.TargetDistance
  tool:TweenCamera(event, d.TargetHorizonAngle, d.TargetVerticalAngle, d.RemainHorizonAngle, d.RemainVerticalAngle, d.RemainDistance,
    d.ChangeDuration, d.deltaFixed, d.easeType, distance)
end)

function M.SetVal(_, view) Event.Tool():SetVal(view) end
function M.SetFixed(_, offset) Event.Tool():SetFixed(offset) end
function M.CameraTweenComplete(event) Event.Tool():CameraTweenComplete(event) end

return M
