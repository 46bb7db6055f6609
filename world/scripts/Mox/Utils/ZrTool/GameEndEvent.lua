-- Ends a level that the player has completed. His hero may stay there as long as he likes.
return Event.Define(function()
  -- Coins that the player has left on the ground fly to his hero.
  Mox.Manager.DropMgr.Instance:ForcePickingUpSceneDroppedItems(Data.myId)
  Mox.Share.TriggerManager.Instance:GameEnd()
end)
