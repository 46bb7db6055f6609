-- The level has been played through. The hero may stay as long as he likes.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function() Mox.Share.TriggerManager.Instance:GameEnd() end)
