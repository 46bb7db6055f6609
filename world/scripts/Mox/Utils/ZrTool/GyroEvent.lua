-- Lets the mouse pointer turn the camera by a few degrees, or stops that.
local Vector2 = Engine.Vector2

local function curve(points)
  local keys = {}
  for i, key in ipairs(points) do keys[i] = Engine.Keyframe.New(key.x, key.y, key.z, key.w) end
  return Engine.Curve.New(keys)
end

return Event.Define(function(d)
  local camera = Event.Camera()
  if not d.isGyroActive then return camera:UnActiveGyro(true) end
  if d.refresh then camera:ResetGyroRotation() end
  camera.gyroEulerLimitMin, camera.gyroEulerLimitMax = Vector2.New(d.minimumY, d.minimumX), Vector2.New(d.maximumY, d.maximumX)
  camera.gyroEulerScale = Vector2.New(d.sensitivityY, d.sensitivityX)
  camera.gyroMoveSpeedCurve, camera.gyroMoveSpeedCurveOpposite = curve(d.distanceSensitivityCurve), curve(d.distanceSensitivityCurveOpposite)
  camera:ActiveGyro()
end)
