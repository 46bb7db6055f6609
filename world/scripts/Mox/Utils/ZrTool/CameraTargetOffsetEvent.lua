-- The camera looks so many metres north of the hero.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data, tool)
  tool:CameraTargetOffset(data.cameraSmoothingTime, data.cameraSmoothingSpeed, data.cameraTargetOffset)
  -- The tool only prepares the offset.
  Event.Camera():SwitchTargetOffset(true)
  Event.FollowAsUsual()
end)
