-- Ends a level that the player has completed. His hero may stay there as long as he likes.
return Event.Define(function()
  -- Coins that he has left on the ground fly to him.
  Mox.Manager.DropMgr.Instance:ForcePickingUpSceneDroppedItems(Data.myId)
  Mox.Share.TriggerManager.Instance:GameEnd()
end)
