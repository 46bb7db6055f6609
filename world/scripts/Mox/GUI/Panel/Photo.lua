local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local Screen = Engine.Screen

local Leaving, Showing, Rippling = 0.3, 2, 1.2   -- seconds; in the first of these times the settings disappear from the picture
local Noise = 'Res/Icons/bush.png'               -- any picture with blotches will do

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view) view:Click('Close', function() self:Close() end) end

function M:Open()
  self:Closed()
  Data:SaveProperty()
  Mox.Manager.PanelManager.TakeAway(Mox.GUI.PanelId.SYSTEMSETTING)
  self.task = Routines.Start(function() self:Take(self.view) end)
end

function M:Take(view)
  view:Show('Print', false)
  Routines.Wait(Leaving)
  local picture = view:Component('Picture', Engine.Picture)
  picture.Texture = Data.hardwareCameraManager:CaptureScreen(0, 0, Screen.Width, Screen.Height)
  picture.Width = picture.Height * Screen.Width // Screen.Height
  coroutine.yield()
  local ripple = view:Component('Picture', Mox.Effect.TextureRipplingEffect)
  ripple:startEffect(Noise, picture)
  view:Show('Print', true)
  Routines.Wait(Showing)
  ripple:fadeOut(Rippling)
  Routines.Wait(Rippling)
  self:Go()
end

function M:Closed()
  if self.task then Routines.Stop(self.task) end
end

return M
