-- Makes the hero stop.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data, tool) tool:ShowGuideMech(data.delayTime, data.content) end)
