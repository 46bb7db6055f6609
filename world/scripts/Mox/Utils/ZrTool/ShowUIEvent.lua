-- Passes a part of the interface to the client, which neither shows nor hides anything for it.
return Event.Define(function(data, tool) tool:ShowUI(data.uiType, data.isShow) end)
