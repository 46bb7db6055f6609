-- The buttons for a thing in build mode. Opened with: item, model, place state, kind, the thing's id, its height, its id among the units.
local Costs = require 'Mox/GUI/Panel/BuildCosts'
local View = require 'Mox/GUI/Engine/View'
local BuildModeMgr, BuildingManager = Mox.Build.BuildModeMgr, Mox.Manager.BuildingManager

-- What the menu can do with pieces of the house (1), furniture (2) and blueprints (3). find(id) returns the thing; takeBack() puts it into the bag;
-- turns says whether it can be turned. If it can be upgraded, there are also its table, upgradeCosts(id) and upgrade(id).
local kinds = {
  [1] = {
    find = function(id) return BuildingManager.Instance:GetBuildingById(id) end,
    takeBack = function() BuildModeMgr.Instance:RemoveBuilding() end,
    table = Config.Building,
    upgradeCosts = Costs.OfUpgrade,
    upgrade = function(id) BuildingManager.Instance:SendUpgradeBuilding(id) end,
  },
  [2] = {
    find = function(id) return Mox.Manager.FurnitureMgr.Instance:GetFurnitureById(id) end,
    takeBack = function(furniture) BuildModeMgr.Instance:TakeBuilding(Config.Item[furniture:GetItemId()].Type) end,
    turns = true,
    table = Config.Furniture,
    upgradeCosts = Costs.OfFurnitureUpgrade,
    upgrade = function(id) Mox.Manager.FurnitureMgr.Instance:UpgradeFurniture(id) end,
  },
  [3] = {
    find = function(id) return Mox.Manager.BuildingBlueprintMgr.Instance:GetDrawingById(id) end,
    takeBack = function() BuildModeMgr.Instance:TakeDrawing() end,
    turns = true,
  },
}

local Moving = 2   -- the place state of a thing that was already in place when the player selected it

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  view:Click('Turn', function()
    BuildModeMgr.Instance:RotateBuilding()
    BuildModeMgr.Instance:DoBuild(self.item, Moving)
  end)
  view:Click('Repair', function()
    if Costs.Covers(Costs.OfRepair(self.kind.find(self.thingId))) then BuildModeMgr.Instance:Repair(tostring(self.globalId)) end
  end)
  view:Click('Upgrade', function()
    if Costs.Covers(self.kind.upgradeCosts(self.thingId)) then self.kind.upgrade(self.thingId) end
  end)
  view:Click('Cancel', function() Mox.Manager.FurnitureMgr.Instance:CancelUpgrade(self.thingId) end)
  view:Click('TakeBack', function() self.kind.takeBack(self.kind.find(self.thingId)) end)
  self:On(Events.MESSAGE_BUILDINGMENU_REFRESH, Events.MESSAGE_BUILDINGMENU_REFRESH_HP, Events.MESSAGE_RESET_COMMON_BAG_CELL)
  self:Listen(Events.MESSAGE_BUILDINGMENU_CHANGE, function(message) view:Show('Card', message.Body) end)
end

function M:Open(about)
  self.item, self.kind, self.thingId, self.globalId = about[0], kinds[about[3]], about[4], about[6]
  self.view:Show('Card', true)
  if BuildModeMgr.Instance.CurBuildMode == 0 then self:Close() end
end

local function offer(view, button, costs, note)
  view:Show(button, #costs > 0)
  view:Text(button .. '/Note', note or Costs.Say(costs))
end

-- The note on the upgrade button: what the thing will become.
function M:UpgradeNote(costs)
  local better = Config.Item[self.kind.table[Config.Item[self.item].RelatedId].NextLevelId]
  return T('%s for %s', View.Say(better.Name), Costs.Say(costs))
end

function M:Refresh(view)
  local thing = self.kind.find(self.thingId)
  view:Text('Name', View.Say(Config.Item[self.item].Name))
  view:Show('Turn', self.kind.turns)
  view:Show('TakeBack', thing)
  offer(view, 'Repair', thing and Costs.OfRepair(thing) or {})
  local costs = thing and self.kind.upgrade and self.kind.upgradeCosts(self.thingId) or {}
  offer(view, 'Upgrade', costs, #costs > 0 and self:UpgradeNote(costs))
end

function M:Update()
  local furniture = self.isOpen and self.kind.table == Config.Furniture and self.kind.find(self.thingId)
  local left = furniture and furniture.UpgradeEnd - Data:GetClientSeconds() or 0
  self.view:Show('Busy', left > 0)
  self.view:Show('Cancel', left > 0)
  if left > 0 then self.view:Text('Busy', T('Ready in %s s', math.ceil(left))) end
end

return M
