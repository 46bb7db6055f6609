-- The bars and signs over things, at home and elsewhere. The client names each thing by its number.
local Follower = require 'Mox/GUI/Hud/Follower'
local View = require 'Mox/GUI/Engine/View'

local HintRange, RuinHeight = 8, 1.2   -- metres

local M = {}
local bars = {}   -- the bar or sign over each thing, by the thing's number
local signs = {}

local function offersRepair(view, sign, id)
  view:Click(sign, function() require('Mox/GUI/Hud/Build').OfferRepair(Mox.Manager.FurnitureAndBuildingMgr.Instance:GetBuilding(id)) end)
end

-- Over a damaged thing there is a bar. Over a ruin there is a sign that it can be repaired.
function M.AddBuildingHpHud(building)
  local id, hp, max = building:GetGlobalId(), building:GetHp(), building:GetHpMax()
  local model = building:GetBuildingGO()
  if not model or hp <= 0 or hp >= max then
    M.RemoveBuildingHpHud(id)
    if model and hp <= 0 and building:GetRepairNeedItems() then
      M.AddFurnitureHud(id, model.transform, RuinHeight)
      signs[id].isRuins = true
    end
    return
  end
  local function show(view)
    offersRepair(view, 'MendSign', id)
    view:Show('Name', false)
    view:Show('MendSign', true)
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
  if signs[id] and signs[id].isRuins then M.RemoveHud(id) end
end

function M.AddFurnitureHud(id, node, height)
  M.RemoveHud(id)
  signs[id] = Follower.New('RepairPlate', node, function(view)
    offersRepair(view, 'Back', id)
    view:Component('', Mox.GUI.HUD.TargetPosition).targetHeight = height
  end)
end

-- Marks a gap where a missing wall keeps the house from having a roof.
function M.AddGapHud(id, node)
  M.RemoveHud(id)
  signs[id] = Follower.New('GapPlate', node, function() end)
end

-- A hint shows while the hero is near, until its resource has been burnt or opened.
local function showHint(id, sign)
  local resource, hero = Mox.Manager.GatherMgr.Instance:GetGatherResByGlobalId(id), Data.myPlayerUnit
  local record, at = resource and resource.resource, hero and hero.LocalPosition
  sign.view:Show('', record and at and record.hp > 0 and (record.x - at.x) ^ 2 + (record.z - at.z) ^ 2 < HintRange ^ 2)
end

local function hint(template, button, id, node)
  M.RemoveHud(id)
  local sign = Follower.New(template, node, function(view)
    view:Show('', false)
    view:Click(button, function() Mox.Manager.GatherMgr.Instance:GatherFromAfar(id) end)
  end)
  sign.isHint, signs[id] = true, sign
end

-- A click on the hint counts as one on its resource.
function M.AddHud(id, node) hint('GuideHand', 'Hand', id, node) end
function M.AddGatherType5Hud(id, node) hint('FirePlate', 'Back', id, node) end

Messages.AddMessageListener(Events.GATHER_TICK, function()
  for id, sign in pairs(signs) do
    if sign.isHint and sign.view then showHint(id, sign) end
  end
end)

function M.RemoveHud(id)
  if signs[id] then signs[id]:Destroy() end
  signs[id] = nil
end

local npcHand   -- the hand that points at the person to whom the guide sends the player

function M.AddNpcHud(id, go)
  if npcHand then return npcHand:Follow(go.transform) end
  npcHand = Follower.New('GuideHand', go.transform, function(view)
    view:Click('Hand', function()
      Mox.GUI.TouchPickMgr.Instance:OnHitNpc(View.New(npcHand.node.gameObject):Component('HitBox', JqClient.ColliderSlot.ColliderSource).info.pid)
    end)
  end)
end

function M.RemoveNpcHud()
  if npcHand then npcHand:Destroy() end
  npcHand = nil
end

require('Mox/Manager/PlaceChange').Clears(M.RemoveNpcHud)

return M
