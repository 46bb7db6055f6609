-- Makes the hero stop, and tells the player what is in front of him.
return Event.Define(function(data, tool)
  tool:ShowGuideMech(data.delayTime, data.content)
  if data.content ~= '' then require('Mox/GUI/Message/DisplayMessageMgr').ShowMessageContent(require('Mox/GUI/Engine/View').Say(data.content)) end
end)
