-- Short texts for the player: hints over the game, and advice on the loading screen.
local View = require 'Mox/GUI/Engine/View'

-- The loading screen's advice. Beginners often get some of firstTips; tips come in turn, so that all are read before one is repeated.
local firstTips = {
  T'Walk with W A S D, or pull the stick at the lower left.',
  T'Walk past the edge of a place and you are out in the wide land.',
}
local tips = {
  T'Too many of them? Nobody follows you over the edge of a place.',
  T'Drag the map to look around; the wheel brings it nearer.',
  T'Running costs energy and saves time. Energy comes back by itself.',
  T'Some places are open for a day only. The map says how long.',
  T'Sneak with C: a blow that nobody sees coming counts three times.',
  T'What you lose in a fall waits where you fell. The map says for how long.',
  T'Each weapon fights in its own way. Its text in your recipes says how.',
  T'Whoever has a ! over his head has work for you, and a reward.',
}
local BeginnersLevel = 2

local M = {}
local shownAt = {}   -- when each message was last shown, since some may not be repeated at once

local lastTip = math.random(#tips)

function M.GetRandomTips()
  local hero = Mox.Manager.HeroMgr.Instance.MainHero
  if hero and hero.level < BeginnersLevel and math.random(2) == 1 then return firstTips[math.random(#firstTips)] end
  lastTip = lastTip % #tips + 1
  return tips[lastTip]
end

-- Shows a row of the table Message.
function M.ShowMessage(id)
  local row = Config.Message[id]
  if not row then return LogError('there is no message ' .. tostring(id)) end
  local now = Engine.Clock.RealNow
  local text, bubbles = View.Say(row.Content), Mox.GUI.GuiMgr.Instance.bubbleMsgPanel
  if shownAt[id] and now - shownAt[id] < (row.CD or 0) then return bubbles and bubbles:Repeat(text) end
  shownAt[id] = now
  local quiet = row.DisplayMode and row.DisplayMode[1] == 1
  local say = quiet and M.Aside or M.ShowMessageContent
  say(text)
end

function M.ShowMessageContent(text)
  local bubbles = Mox.GUI.GuiMgr.Instance.bubbleMsgPanel
  if bubbles then bubbles:LuaAddBillBoardMsg(text) else print(text) end
end

-- For what the player hasn't just asked for: such news come one after the other.
function M.TellNews(text)
  local bubbles = Mox.GUI.GuiMgr.Instance.bubbleMsgPanel
  if bubbles then bubbles:AddNews(text) end
end

-- Called when one player has killed another.
M.AddPVPNotice = M.ShowMessageContent

return M
