-- A line at the bottom that tells a newcomer what to do next. What he has done once is not told again.
local Events = require 'Mox/Generated/EventConstants'
local Ids = require 'Mox/Generated/Ids'
local Messages = require 'Mox/Manager/MessageManager'
local GameDataMgr, Prefs = Mox.Engine.GameDataMgr, Engine.Prefs

local lessons = {
  'Walk with [ffc06a]W A S D[-], or pull the stick at the lower left.',
  'To travel, follow the path or press the [ffc06a]map[-] at the upper right.',
}
local Walked, Travelled = 1, 2
local Margin = 56   -- on both sides of the text together

local M = {}
local view

local function key() return 'lessonsLearnt_' .. GameDataMgr.Instance.myId end

function M.Show()
  if not view then return end
  local text = lessons[Prefs.GetInt(key(), 0) + 1]
  view:Show('Hint', text ~= nil)
  if not text then return end
  view:Text('Hint/Text', text)
  view:Component('Hint/Back', Engine.Sprite).Width = view:Component('Hint/Text', Engine.Label).Width + Margin
end

local function learn(lesson)
  if Prefs.GetInt(key(), 0) >= lesson then return end
  Prefs.SetInt(key(), lesson)
  Prefs.Save()
  M.Show()
end

-- The view of the HUD; nil when that goes.
function M.Bind(hud) view = hud end

Messages.AddMessageListener(Events.ON_SCREENJOYSTICK_TOUCH_END, function() learn(Walked) end)
Messages.AddMessageListener(Events.LOAD_COMPLETE, function()
  if GameDataMgr.Instance.CurrentRaidId == Ids.Raid.World then learn(Travelled) end
end)

return M
