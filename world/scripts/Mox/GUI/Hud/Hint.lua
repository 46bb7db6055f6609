-- A line at the bottom that tells a newcomer what to do next. What he has done once is not told again.
local Events = require 'Mox/Generated/EventConstants'
local Ids = require 'Mox/Generated/Ids'
local Theme = require 'Mox/GUI/Engine/Theme'
local GameDataMgr, Prefs = Mox.Engine.GameDataMgr, Engine.Prefs

local lessons = {
  'Walk with ' .. Theme.Paint('heading', 'W A S D') .. ', or pull the stick at the lower left.',
  'To travel, follow the path or press the ' .. Theme.Paint('heading', 'map') .. ' at the upper right.',
}
local Walked, Travelled = 1, 2

local M = require('Mox/GUI/Engine/Piece').Define()

local function key() return 'lessonsLearnt_' .. GameDataMgr.Instance.myId end

function M:Learn(lesson)
  if Prefs.GetInt(key(), 0) >= lesson then return end
  Prefs.SetInt(key(), lesson)
  Prefs.Save()
  self:Refresh(self.view)
end

function M:Build()
  self:Listen(Events.ON_SCREENJOYSTICK_TOUCH_END, function() self:Learn(Walked) end)
  self:Listen(Events.LOAD_COMPLETE, function()
    if GameDataMgr.Instance.CurrentRaidId == Ids.Raid.World then self:Learn(Travelled) end
  end)
end

function M:Refresh(view)
  local text = lessons[Prefs.GetInt(key(), 0) + 1]
  view:Show('', text)
  view:Text('Text', text or '')
end

return M
