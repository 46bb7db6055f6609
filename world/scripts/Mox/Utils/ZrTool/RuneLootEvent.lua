-- The server drops the rune and keeps the DelayTime, so it is told at once.
local Event = require 'Mox/Utils/ZrTool/Event'

return { OnEnter = Event.TellServer }
