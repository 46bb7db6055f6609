-- Shows or hides an object.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data) Event.Object(data.target):SetActive(data.isEnable) end, 'lasts')
