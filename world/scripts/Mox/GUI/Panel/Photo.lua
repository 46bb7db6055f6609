local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local Screen, Utils = Engine.Screen, Mox.Utils.GuiUtils

local Leaving, Showing, Rippling = 0.3, 3, 1.2   -- seconds; the first gives the settings window time to fade out before the photo
local Noise = 'Res/Icons/bush.png'               -- any picture with blotches will do
local Foremost = 100                             -- so that this window's request to hide the interface outranks all others

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view) view:Click('Close', function() self:Close() end) end

function M:Open()
  self:Closed()
  Data:SaveProperty()
  Mox.Manager.PanelManager.TakeAway(Mox.GUI.PanelId.SYSTEMSETTING)
  self.task = Routines.Start(function() self:Take(self.view) end)
end

local function showInterface(isShown)
  Utils.SetUIVisibleMode(isShown and Utils.UIVisibleMode.ALL or Utils.UIVisibleMode.NONE, Foremost)
end

local function showFrame(view, isShown)
  for _, part in ipairs { 'Back', 'Saved', 'Close' } do view:Component('Print/' .. part, Engine.Widget).Alpha = isShown and 1 or 0 end
end

-- The photo shows the world without buttons and arrows.
function M:Take(view)
  view:Show('Print', false)
  showInterface(false)
  Routines.Wait(Leaving)
  local picture = view:Component('Picture', Engine.Picture)
  picture.Texture = Data.hardwareCameraManager:CaptureScreen(0, 0, Screen.Width, Screen.Height)
  picture.Width = picture.Height * Screen.Width // Screen.Height
  coroutine.yield()
  showInterface(true)
  picture.Material = nil
  showFrame(view, true)
  view:Show('Print', true)
  Routines.Wait(Showing)
  -- The picture dissolves in ripples over the game. With its frame behind it, that would look like a dark hole.
  showFrame(view, false)
  local ripple = view:Component('Picture', Mox.Effect.TextureRipplingEffect)
  ripple:startEffect(Noise, picture)
  ripple:fadeOut(Rippling)
  Routines.Wait(Rippling)
  self:Go()
end

function M:Closed()
  if not self.task then return end
  Routines.Stop(self.task)
  showInterface(true)
end

return M
