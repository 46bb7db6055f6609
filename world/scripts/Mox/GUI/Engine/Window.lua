-- The base of the scripts of windows: local M = Window.Define(). A window is a Piece that hears events only while it is open.
-- It may also have M:Open(data), which is called before Refresh, and M:Closed(). Its close button and Escape call self:Close().
local Piece = require 'Mox/GUI/Engine/Piece'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local View = require 'Mox/GUI/Engine/View'

local Window = Piece.Define()

function Window.Define() return Piece.Define(Window) end

function Window:Open() end
function Window:Closed() end
function Window:IsListening() return self.isOpen end
function Window:Close() PanelMgr.Close(self.id) end

-- Closes the window after some seconds. If the window is opened again before that,
-- the countdown restarts, unless the window had only made way for something else.
function Window:CloseAfter(seconds)
  local opening = {}
  self.opening, seconds = opening, Mox.Manager.Unasked.Instance:TimeFor(self.id, seconds)
  Routines.Start(function()
    Routines.Wait(seconds)
    if self.isOpen and self.opening == opening then self:Go() end
  end)
end

-- Closes the window without the player asking for it. If he presses something at that moment, the press still belongs to this window.
function Window:Go() Mox.Manager.PanelManager.TakeAway(self.id) end

-- Sets whether walking and fights close the window. It has to stay open while closing it could lose what the player has typed.
function Window:Yields(does) Mox.GUI.GuiMgr.panelCache:GetUICacheEntry(self.id).yields = does end

function Window:Awake(go)
  -- This comes first, so that the window can be closed even if its own script fails.
  local view = View.New(go)
  if view:Has('Window/Close') then view:Click('Window/Close', function() self:Close() end) end
  Piece.Awake(self, go)
end

function Window:OnShow(message)
  self.id, self.isOpen = message.panelId, true
  -- Of several windows at the same depth, the one opened last is on top.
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
