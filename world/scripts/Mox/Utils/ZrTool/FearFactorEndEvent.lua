-- Waits until the player has finished one of the level's games. If he has won, the next game begins, which is faster; games are identified by their rooms'
-- numbers. If he has lost, the hero enters the room that is the event's child.
local Said = 1.5   -- seconds to read the result

return Event.Define(function(data, tool, event)
  Event.Wait(1)
  while Data.currentMiniGameId ~= 0 do coroutine.yield() end
  Event.Wait(Said)
  local won = Data.IsMiniGamePassed
  Data.lastFearFactorId = won and data.nextGame > 0 and data.currentGame or 0
  if not won then
    local lost = event.transform:GetChild(0).gameObject
    lost:SetActive(true)
    return lost:GetComponent(typeof(Mox.Share.SceneRoom)):EnterRoom()
  end
  tool:PlayEffectsForMe(Ids.Effect.FearFactorEffect, Event.Hero().LocalPosition)
  if data.nextGame == 0 then return require('Mox/GUI/Message/DisplayMessageMgr').ShowMessageContent(T'Nobody has ever counted better!') end
  Event.Wait(Jq.ConfigGen.GameConfig.FearFactorWaitTime)
  Mox.Share.TriggerManager.Instance:GetSceneRoom(data.nextGame):EnterRoom()
end)
