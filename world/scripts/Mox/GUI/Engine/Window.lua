-- The base of the scripts of windows: local M = Window.Define(). A window is a Piece that hears events only while it is open.
-- It may also have M:Open(data), which is called before Refresh, and M:Closed(). Its close button and Escape call self:Close().
local Piece = require 'Mox/GUI/Engine/Piece'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'

local Window = Piece.Define()

function Window.Define() return Piece.Define(Window) end

function Window:Open() end
function Window:Closed() end
function Window:IsListening() return self.isOpen end
function Window:Close() PanelMgr.Close(self.id) end

-- Closes the window by itself after some seconds. If the window is opened again meanwhile, the time begins anew, unless it only had to give way.
function Window:CloseAfter(seconds)
  local opening = {}
  self.opening, seconds = opening, Mox.Manager.Unasked.Instance:TimeFor(self.id, seconds)
  Routines.Start(function()
    Routines.Wait(seconds)
    if self.isOpen and self.opening == opening then self:Go() end
  end)
end

-- Closes the window without the player's doing. What he presses just now still means this window.
function Window:Go() Mox.Manager.PanelManager.TakeAway(self.id) end

-- Says whether the window yields to a step and to a fight, where that changes: it mustn't while words could be lost by it.
function Window:Yields(does) Mox.GUI.GuiMgr.panelCache:GetUICacheEntry(self.id).yields = does end

function Window:Awake(go)
  Piece.Awake(self, go)
  if self.view:Has('Window/Close') then self.view:Click('Window/Close', function() self:Close() end) end
end

function Window:OnShow(message)
  self.id, self.isOpen = message.panelId, true
  -- Of several windows at one depth, the one that was opened last lies on top.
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
