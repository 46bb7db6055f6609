-- Short texts for the player: hints over the game, and advice on the loading screen.
local View = require 'Mox/GUI/Engine/View'

local tips = {
  'Eat and drink before you set out: hunger slows you down.',
  'Wood and stone come back after a while. Look around your clearing again.',
  'Zombies hear better than they see. Walk slowly past them.',
  'A wall keeps out what a fence only slows.',
  'Carry a second weapon: the first one wears out when you need it most.',
}

local M = {}
local shownAt = {}   -- message → time, since some may not repeat at once

function M.GetRandomTips() return tips[math.random(#tips)] end

-- A row of the table Message.
function M.ShowMessage(id)
  local row = Config.Message[id]
  if not row then return LogError('there is no message ' .. tostring(id)) end
  local now = Engine.Clock.RealNow
  if shownAt[id] and now - shownAt[id] < (row.CD or 0) then return end
  shownAt[id] = now
  M.ShowMessageContent(View.Say(row.Content))
end

function M.ShowMessageContent(text)
  local bubbles = Mox.GUI.GuiMgr.Instance.bubbleMsgPanel
  if bubbles then bubbles:LuaAddBillBoardMsg(text) else print(text) end
end

return M
