-- Ends a level, or one of its games, that the player has won or lost. His hero may stay as long as he likes, and try again.
return Event.Define(function(data)
  if data.RaidFail then return Messages.SendMessage(Events.GAME_END_SHOW, true) end
  -- Anything that dead enemies have dropped, and the player hasn't picked up, flies to his hero.
  Mox.Manager.DropMgr.Instance:ForcePickingUpSceneDroppedItems(Data.myId)
  Mox.Share.TriggerManager.Instance:GameEnd()
end)
