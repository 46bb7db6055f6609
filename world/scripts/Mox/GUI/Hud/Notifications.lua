-- Shows notifications when their time has come, each until the player clicks it or has had it before him for a while.
-- They wait while somebody nearby is calling something to the hero.
local Tray, Calls, Clock = Mox.Push.NotificationTray, Mox.GUI.NearbyDialogPanel, Engine.Clock

local Look, Stay = 0.5, 12   -- seconds

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  self.shownFor, self.wait = {}, 0
  self:Refresh(view)
end

function M:Refresh(view)
  self.due = Calls.Speaks and {} or Tray.Instance:Due()
  view:Repeat('', self.due, function(toast, note)
    toast:Text('Text', note.Text)
    toast:Click('', function() Tray.Instance:Open(note); self:Refresh(view) end)
  end)
end

function M:Update()
  self.wait = self.wait + math.min(Clock.UnscaledDelta, Look)
  if self.wait < Look then return end
  local seen = Tray.Instance.IsWatched and self.wait or 0
  local shownFor = {}
  for i = 0, self.due.Count and self.due.Count - 1 or -1 do
    local note = self.due[i]
    shownFor[note.Id] = (self.shownFor[note.Id] or 0) + seen
    if shownFor[note.Id] > Stay then Tray.Instance:Dismiss(note) end
  end
  self.shownFor, self.wait = shownFor, 0
  self:Refresh(self.view)
end

return M
