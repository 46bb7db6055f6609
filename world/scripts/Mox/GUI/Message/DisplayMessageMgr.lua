-- Short texts for the player: hints over the game, and advice on the loading screen.
local View = require 'Mox/GUI/Engine/View'

local M = {}
local shownAt = {}   -- when each message was last shown, since some may not be repeated at once

local lastTip = math.random(10)

local function after(tip) return Config.MessageTips[tip + 1] and tip + 1 or 1 end

-- The loading screen's advice for the hero's level, if there is any. It is shown in order, so that none is repeated before the player has seen it all.
function M.GetRandomTips()
  local hero, first = Mox.Manager.HeroMgr.Instance.MainHero, after(lastTip)
  local level = hero and hero.level or 1
  lastTip = first
  repeat
    local tip = Config.MessageTips[lastTip]
    if tip and level >= tip.MinGrade and (tip.MaxGrade == 0 or level <= tip.MaxGrade) then return View.Say(tip.Content) end
    lastTip = after(lastTip)
  until lastTip == first
  return ''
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

-- Shows news that the player hasn't just asked for, one after the other.
function M.TellNews(text)
  local bubbles = Mox.GUI.GuiMgr.Instance.bubbleMsgPanel
  if bubbles then bubbles:AddNews(text) end
end

-- Called when one player has killed another.
M.AddPVPNotice = M.ShowMessageContent

return M
