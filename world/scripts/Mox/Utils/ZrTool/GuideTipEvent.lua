-- Passes a tip to the client, which shows nothing for it.
return Event.Define(function(data, tool) tool:ShowGuideTip(data.state, data.position, data.delayTime, data.contentId) end)
