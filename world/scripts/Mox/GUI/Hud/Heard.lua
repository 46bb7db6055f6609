-- Shows a new chat line for long enough to read it.
local Channels = require 'Mox/Manager/Channels'
local Links = require 'Mox/Manager/Links'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local LeastSeconds, LettersPerSecond = 6, 14   -- for how long a line shows

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  self.left = 0
  for _, channel in ipairs(Channels) do
    self:Listen(channel.heard, function() self:Quote(view, channel) end)
  end
end

function M:Quote(view, channel)
  if not channel:HasUnread() then return end
  local line = channel:Newest()
  view:Plain('Text', line.Name .. ': ' .. Links.Read(line.Message), channel == Channels.Clan and 'good' or 'text')
  self.left = line.time / 1000 + math.max(LeastSeconds, utf8.len(line.Message) / LettersPerSecond) - Data:GetClientSeconds()
  self:Refresh(view)
end

function M:Refresh(view) view:Show('', self.left > 0) end

-- The line's time only runs while the player can read it: not while he is building, resting, talking or looking at a window.
function M:Update()
  if PanelMgr.IsOpen(Mox.GUI.PanelId.CHAT_MAIN) then self.left = 0
  elseif self.view.go.ActiveInHierarchy and not Mox.Manager.WindowCover.Shows then self.left = self.left - Engine.Clock.UnscaledDelta end
  self:Refresh(self.view)
end

return M
