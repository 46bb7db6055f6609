-- The button for build mode, which shows only at home; and what the Use button does with pieces of the house and furniture.
local Messages = require 'Mox/GUI/Message/DisplayMessageMgr'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local Costs = require 'Mox/GUI/Panel/BuildCosts'
local Furniture = require 'Mox/GUI/Hud/Furniture'
local Use = require 'Mox/GUI/Hud/Use'
local View = require 'Mox/GUI/Engine/View'
local BuildModeMgr, WorldMapMgr = Mox.Build.BuildModeMgr, Mox.Manager.WorldMapMgr

local BelongsTo = '3800004'

local M = require('Mox/GUI/Engine/Piece').Define()

local function isAtHome() return Data.CurrentRaidId == Ids.Raid.Home end

-- Another player may repair the same thing while this one is reading the question.
local function ask(title, text, needs, repair)
  MessageBox.Ask(title, text, T'Repair', function()
    if #Costs.Of(needs()) == 0 then Messages.ShowMessageContent(T'Already repaired') else repair() end
  end, true)
end

-- Offers to repair everything that is damaged, or only this thing if the player can't pay for everything. A
-- guest repairs his friend's house with materials from his own bag, which only our own server allows.
function M.OfferRepair(thing)
  local isGuest = WorldMapMgr.Instance:IsInNeighborHome()
  if not thing or not (isAtHome() or isGuest) then return end
  if isGuest and not Data.ServerKnowsAdditions then
    return Messages.ShowMessageContent(View.Say(BelongsTo, WorldMapMgr.Instance:GetNeighborName(Data.CurrentRaidId)))
  end
  local costs, placed = Costs.OfRepair(thing), Mox.Manager.FurnitureAndBuildingMgr.Instance
  local count, allCosts = placed.HarmedCount, Costs.Of(placed:GetRepairNeedItems())
  local name = View.Say(Config.Item[thing:GetItemId()].Name)
  if not Costs.CanPay(costs) then return Messages.ShowMessageContent(T('%s: you need %s to repair it.', name, Costs.Say(costs))) end
  if count > 1 and Costs.CanPay(allCosts) then
    return ask(T'Repair everything', T('%d things here are damaged. Repair them all for %s?', count, Costs.Say(allCosts)),
      function() return placed:GetRepairNeedItems() end, function() placed:RepairAll() end)
  end
  local more = count > 1 and '\n' .. T('Repairing everything takes %s.', Costs.Say(allCosts)) or ''
  ask(name, T('Repair it for %s?', Costs.Say(costs)) .. more,
    function() return thing:GetRepairNeedItems() end, function() BuildModeMgr.Instance:Repair(tostring(thing:GetGlobalId())) end)
end

function Use.actions.piece(id) M.OfferRepair(Mox.Manager.BuildingManager.Instance:GetBuildingById(id)) end

function Use.actions.furniture(id)
  local furniture = Mox.Manager.FurnitureMgr.Instance:GetFurnitureById(id)
  if furniture and furniture:CanWork() then Furniture.Use(furniture) else M.OfferRepair(furniture) end
end

function M:Build(view)
  view:Click('', function()
    if not Data.myPlayerUnit.IsDead then BuildModeMgr.Instance:Enter() end
  end)
  view:Refuses('', function() return not isAtHome() and T'Build mode only works at your own home' end)
end

function M:Refresh(view) view:Show('', isAtHome()) end

return M
