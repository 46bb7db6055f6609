-- The hero's face, filmed by a camera in front of him. The client creates that camera anew each time he changes shape, and leaves it switched off.

-- The hero has his own layer, so that no wall or enemy in front of his face gets into the picture.
local Own = Engine.Layers.Number('temprender')

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build() self:On(Events.PLAYER_HEAD_VIEW_UPDATE) end

function M:Refresh(view)
  local hero = Data.myPlayerUnit
  local camera = hero and hero.headViewCamera
  if camera then
    camera.CullingMask = 1 << Own
    camera.gameObject:SetActive(true)
  end
  view:Component('Face', Engine.Picture).Texture = camera and camera.Target
end

-- Whenever a part of the hero has loaded, the client moves him back to the common layer, so this has to be repeated.
function M:Update()
  local hero = Data.myPlayerUnit
  local parts = hero and hero.CanUseRes and hero.ModelSlot.rendererList
  if not parts or #parts == 0 or parts[0].gameObject.Layer == Own then return end
  for i = 0, #parts - 1 do
    if parts[i] then parts[i].gameObject.Layer = Own end
  end
end

return M
