-- What shows over things at home and on the way. The client names a thing by its number.
local Follower = require 'Mox/GUI/Hud/Follower'

local M = {}
local bars = {}   -- number → what hangs over the thing
local signs = {}

-- Only what is damaged and not yet in ruins needs a bar.
function M.AddBuildingHpHud(building)
  local id, hp, max = building:GetGlobalId(), building:GetHp(), building:GetHpMax()
  local model = building:GetBuildingGO()
  if not model or hp <= 0 or hp >= max then return M.RemoveBuildingHpHud(id) end
  local function show(view)
    view:Show('Name', false)
    view:Bar('Bar', hp / max)
  end
  local bar = bars[id]
  if bar and bar.view then
    bar:Follow(model.transform)
    return show(bar.view)
  end
  if bar then bar:Destroy() end
  bars[id] = Follower.New('UnitPlate', model.transform, show)
end

function M.RemoveBuildingHpHud(id)
  if bars[id] then bars[id]:Destroy() end
  bars[id] = nil
end

function M.AddFurnitureHud(id, node, height)
  M.RemoveHud(id)
  signs[id] = Follower.New('RepairPlate', node, function(view) view:Component('', Mox.GUI.HUD.TargetPosition).targetHeight = height end)
end

function M.RemoveHud(id)
  if signs[id] then signs[id]:Destroy() end
  signs[id] = nil
end

local npcHand   -- points at whom the guide sends the player to

function M.AddNpcHud(id, go)
  if npcHand then return npcHand:Follow(go.transform) end
  npcHand = Follower.New('GuideHand', go.transform, function() end)
end

function M.RemoveNpcHud()
  if npcHand then npcHand:Destroy() end
  npcHand = nil
end

require('Mox/Manager/MessageManager').AddMessageListener(require('Mox/Generated/EventConstants').SYNC_ENTER_SCENE, M.RemoveNpcHud)

return M
