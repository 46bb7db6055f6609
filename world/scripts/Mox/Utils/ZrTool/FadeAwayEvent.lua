-- Fades a part of the scene out, or in again.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data) Event.Part(data.target, Mox.Share.FadeAwayTarget):Toggle(data.duration) end, 'lasts')
