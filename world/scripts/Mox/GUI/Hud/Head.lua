-- The hero's face, as the camera before it sees it. The client makes that camera switched off, and anew for each of his shapes.
local Events = require 'Mox/Generated/EventConstants'
local GameDataMgr = Mox.Engine.GameDataMgr

-- He has a layer to himself, or a wall or an enemy before his nose would be in the picture.
local Own = Engine.Layers.Number('temprender')

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build() self:On(Events.PLAYER_HEAD_VIEW_UPDATE) end

function M:Refresh(view)
  local hero = GameDataMgr.Instance.myPlayerUnit
  local camera = hero and hero.headViewCamera
  if camera then
    camera.CullingMask = 1 << Own
    camera.gameObject:SetActive(true)
  end
  view:Component('Face', Engine.Picture).Texture = camera and camera.Target
end

-- The client puts him back among the others whenever a part of him has been loaded.
function M:Update()
  local hero = GameDataMgr.Instance.myPlayerUnit
  local parts = hero and hero.CanUseRes and hero.ModelSlot.rendererList
  if not parts or #parts == 0 or parts[0].gameObject.Layer == Own then return end
  for i = 0, #parts - 1 do
    if parts[i] then parts[i].gameObject.Layer = Own end
  end
end

return M
