-- Ends a level, or a game in it, that the player has won or lost. His hero may stay there as long as he likes, and try again.
return Event.Define(function(data)
  if data.RaidFail then return Messages.SendMessage(Events.GAME_END_SHOW, true) end
  -- What the fallen enemies have left and the player has not picked up flies to his hero.
  Mox.Manager.DropMgr.Instance:ForcePickingUpSceneDroppedItems(Data.myId)
  Mox.Share.TriggerManager.Instance:GameEnd()
end)
