-- Shows notifications when they are due, one after another: each until the player clicks
-- it or has had time to read it. They wait while someone nearby is calling to the hero.
local Tray, Calls, Clock = Mox.Push.NotificationTray, Mox.GUI.NearbyDialogPanel, Engine.Clock

local Look, Stay = 0.5, 7   -- seconds

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  self.shownFor, self.wait = 0, 0
  self:Refresh(view)
end

function M:Refresh(view)
  local due = Tray.Instance:Due()
  local note = not Calls.Speaks and due.Count > 0 and due[0] or nil
  if not note or not self.note or note.Id ~= self.note.Id then self.shownFor = 0 end
  self.note = note
  view:Repeat('', { self.note }, function(toast, note)
    toast:Text('Text', note.Text)
    toast:Click('', function() Tray.Instance:Open(note); self:Refresh(view) end)
  end)
end

function M:Update()
  self.wait = self.wait + math.min(Clock.UnscaledDelta, Look)
  if self.wait < Look then return end
  if Tray.Instance.IsWatched then self.shownFor = self.shownFor + self.wait end
  if self.note and self.shownFor > Stay then
    Tray.Instance:Dismiss(self.note)
    self.note = nil
  end
  self.wait = 0
  self:Refresh(self.view)
end

return M
