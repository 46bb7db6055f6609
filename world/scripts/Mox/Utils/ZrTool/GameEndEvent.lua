-- The level has been played through. The hero may stay as long as he likes.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function()
  -- Coins that he has left behind come to him.
  Mox.Manager.DropMgr.Instance:ForcePickingUpSceneDroppedItems(Mox.Engine.GameDataMgr.Instance.myId)
  Mox.Share.TriggerManager.Instance:GameEnd()
end)
