-- The hero's face, as the camera before it sees it. The client makes that camera switched off, and anew for each of his shapes.
local Events = require 'Mox/Generated/EventConstants'
local GameDataMgr = Mox.Engine.GameDataMgr

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build() self:On(Events.PLAYER_HEAD_VIEW_UPDATE) end

function M:Refresh(view)
  local hero = GameDataMgr.Instance.myPlayerUnit
  local camera = hero and hero.headViewCamera
  if camera then
    camera.CullingMask = 1 << Engine.Layers.Number('player')   -- a wall before his nose would hide him
    camera.gameObject:SetActive(true)
  end
  view:Component('Face', Engine.Picture).Texture = camera and camera.Target
end

return M
