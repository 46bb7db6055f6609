-- The tool takes this, and has nothing to show for it.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data, tool) tool:ShowUI(data.uiType, data.isShow) end)
