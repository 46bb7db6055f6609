-- The camera follows something else, or the hero again.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data, tool)
  tool:CameraFixTargetChange(not data.moveBackToMe and Event.Place(data.target) or nil, data.focusInSpeed, data.moveBackToMe)
  -- The tool would go back to the pace of a change that has not arrived yet.
  Event.FollowAsUsual()
end)
