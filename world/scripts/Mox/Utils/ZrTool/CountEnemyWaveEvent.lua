-- The tool takes this, and has nothing to show for it.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data, tool) tool:ShowEnemyWave(data.currentWave, data.totalWave, not data.isHide) end)
