-- What the script of a window starts from: local M = Window.Define(). It is a Piece that hears events only while it is open,
-- and may also have M:Open(data), before Refresh, and M:Closed(). Its cross and Escape call self:Close().
local Piece = require 'Mox/GUI/Engine/Piece'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'

local Window = Piece.Define()

function Window.Define() return Piece.Define(Window) end

function Window:Open() end
function Window:Closed() end
function Window:IsListening() return self.isOpen end
function Window:Close() PanelMgr.Close(self.id) end

-- For one that goes by itself. Opened again meanwhile, it counts anew.
function Window:CloseAfter(seconds)
  local opening = {}
  self.opening = opening
  Routines.Start(function()
    Routines.Wait(seconds)
    if self.isOpen and self.opening == opening then self:Go() end
  end)
end

-- Closes without the player's doing: an Escape that comes now was meant for the window, and asks nothing.
function Window:Go()
  Window.NoteGone()
  self:Close()
end

function Window.NoteGone() Mox.Manager.PanelManager.Instance.wentAt = Engine.Clock.UnscaledTime end

function Window:Awake(go)
  Piece.Awake(self, go)
  if self.view:Has('Window/Close') then self.view:Click('Window/Close', function() self:Close() end) end
end

function Window:OnShow(message)
  self.id, self.isOpen = message.panelId, true
  -- Of windows of one depth the newest lies on top.
  local transform = self.view.go.transform
  transform.SiblingIndex = transform.Parent.ChildCount - 1
  self:Open(message.data)
  if self.isOpen then self:Refresh(self.view) end
end

function Window:OnClose()
  self.isOpen = false
  self:Closed()
end

return Window
