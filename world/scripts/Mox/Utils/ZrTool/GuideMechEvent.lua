-- Makes the hero stop.
return Event.Define(function(data, tool) tool:ShowGuideMech(data.delayTime, data.content) end)
