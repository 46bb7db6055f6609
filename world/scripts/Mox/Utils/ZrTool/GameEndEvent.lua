-- Ends a level that the player has completed. His hero may stay there as long as he likes.
return Event.Define(function()
  -- What the fallen enemies have left and the player has not picked up flies to his hero.
  Mox.Manager.DropMgr.Instance:ForcePickingUpSceneDroppedItems(Data.myId)
  Mox.Share.TriggerManager.Instance:GameEnd()
end)
