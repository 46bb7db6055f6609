-- Passes the number of the enemies' wave to the client, which shows nothing for it.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data, tool) tool:ShowEnemyWave(data.currentWave, data.totalWave, not data.isHide) end)
