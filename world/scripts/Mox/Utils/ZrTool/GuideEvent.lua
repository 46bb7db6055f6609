-- Passes a kind of guide to the client, which shows nothing for it.
return Event.Define(function(data, tool) tool:ShowGuide(data.guideType) end)
