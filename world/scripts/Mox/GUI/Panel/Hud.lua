-- The frame of what the player sees all the time. Its pieces have scripts of their own.
local Plates = require 'Mox/GUI/Hud/UnitPlates'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local GameDataMgr, Id = Mox.Engine.GameDataMgr, Mox.GUI.PanelId

local PlateSeconds = 0.15   -- between two looks at whether names cover each other

local M = {}
function M.New() return M end   -- there is one such panel

local nextLookAtPlates = 0

function M:OnShow()
  PanelMgr.CheckShow(Id.JOYSTICK)
  PanelMgr.CheckShow(Id.HURT_EFFECT)
  local me = GameDataMgr.Instance.myPlayerUnit
  if me and not me.hudController then Plates.CreatePlayer(me) end   -- the client does it with the next change of his hunger
end

function M:Update()
  local now = Engine.Clock.RealNow
  if now < nextLookAtPlates then return end
  nextLookAtPlates = now + PlateSeconds
  Plates.MakeRoomFor(GameDataMgr.Instance.myPlayerUnit)
end

return M
