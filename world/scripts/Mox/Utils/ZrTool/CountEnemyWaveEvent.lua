-- Passes the number of the enemies' wave to the client, which shows nothing for it.
return Event.Define(function(data, tool) tool:ShowEnemyWave(data.currentWave, data.totalWave, not data.isHide) end)
