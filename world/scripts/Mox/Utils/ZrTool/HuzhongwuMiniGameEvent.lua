-- A counting game. The hero takes his place, some creatures run past, and the player is asked how many there were. The event's children are the creature and
-- the two points between which it runs. The answers in the dialogue call OpenMiniGame with their number.
local Notes, Say = require 'Mox/GUI/Message/DisplayMessageMgr', require('Mox/GUI/Engine/View').Say
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Unasked, Talk = Mox.Manager.Unasked, Mox.GUI.PanelId.DIALOG
local Vector3, Clock, GameConfig = Engine.Vector3, Engine.Clock, Jq.ConfigGen.GameConfig
local Question, Opening, Speed = 15105, 0.5, 7   -- a row of Dialog, the seconds it takes to open, and metres per second
local Faster = 1.6                               -- how much faster they run in the games after the first
local Running = 99                               -- the value of "currentMiniGameId" until the player has answered

-- The creatures come one at a time, at unpredictable moments.
local function letPass(event, number)
  local pattern, from, to = event.transform:GetChild(0).gameObject, event.transform:GetChild(1).Position, event.transform:GetChild(2).Position
  local runners, way, began = {}, Vector3.Distance(from, to), Clock.Time
  local speed = Data.lastFearFactorId > 0 and Speed * Faster or Speed
  for i = 1, number do runners[i] = { go = pattern:Clone(event.transform), starts = GameConfig.HuzhongwuAskTime * (i + 0.7 * math.random()) / number } end
  Event.HoldHero(function()
    local isOver = true
    for _, runner in ipairs(runners) do
      local share = (Clock.Time - began - runner.starts) * speed / way
      runner.go:SetActive(share > 0 and share < 1)
      runner.go.transform.Position = Vector3.Lerp(from, to, math.max(0, math.min(1, share)))
      isOver = isOver and share >= 1
    end
    return not isOver
  end)
  for _, runner in ipairs(runners) do runner.go:Destroy() end
end

return Event.Define(function(data, tool, event)
  local seat, number = Event.Place(data.PlayerPositions[1]), math.random(GameConfig.HuzhongwuMonsterMin, GameConfig.HuzhongwuMonsterMax)
  -- Nothing opens by itself while this is set.
  Data.currentMiniGameId, Data.IsMiniGamePassed = Running, false
  tool:CastSkillAndTeleport(seat.Position, 0)
  Notes.ShowMessage(Ids.Message.HuzhongwuCount)
  Event.Wait(GameConfig.HuzhongwuWaitTime)
  letPass(event, number)

  -- The player may be talking to someone else by now, and can finish that first.
  while not Unasked.MayGoOn(Talk) do coroutine.yield() end
  -- The player is told the number even if he closes the question or thinks for too long.
  Mox.Utils.GuiUtils.ShowDialog(Question)
  Event.Wait(Opening)
  local latest = Clock.Time + GameConfig.HuzhongwuAnswerTime
  while PanelMgr.IsOpen(Talk) and Clock.Time < latest do coroutine.yield() end
  if Clock.Time >= latest then Messages.SendMessage(Events.DIALOG_HIDE) end
  Data.IsMiniGamePassed = Data.currentMiniGameId == number
  Data.currentMiniGameId = 0
  local truth = Say(Config.Message[Ids.Message.HuzhongwuCountAnswear].Content, number)
  Notes.ShowMessageContent(Data.IsMiniGamePassed and T'Well counted!' .. ' ' .. truth or truth)
end)
