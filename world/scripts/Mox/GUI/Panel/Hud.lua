-- The frame of the HUD, whose pieces have scripts of their own.
local Plates = require 'Mox/GUI/Hud/UnitPlates'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Id = Mox.GUI.PanelId

local M = {}
function M.New() return M end   -- there is only one such panel

function M:OnShow()
  PanelMgr.CheckShow(Id.JOYSTICK)
  PanelMgr.CheckShow(Id.HURT_EFFECT)
  local me = Data.myPlayerUnit
  if me and not me.hudController then Plates.CreatePlayer(me) end   -- otherwise the hero's plate would be missing until his hunger changes
end

return M
