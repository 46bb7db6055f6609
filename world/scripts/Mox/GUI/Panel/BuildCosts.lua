-- What building, upgrading and repairing costs, as lists of { item, count }.
local Items = require 'Mox/GUI/Items'
local View = require 'Mox/GUI/Engine/View'
local M = {}
local NotEnough = '1000376'

function M.OfRecipe(item)
  local recipe, costs = Config.Blueprint[Config.Item[item].BluePrintId], {}
  for i, raw in ipairs(recipe and recipe.Raw or {}) do costs[i] = { item = raw, count = recipe.Num[i] } end
  return costs
end

function M.OfUpgrade(pieceId)
  local house, costs = Mox.Manager.BuildingManager.Instance, {}
  for i = 1, house:GetBuildingLevelUpNeedItemsCount(pieceId) do
    local item, count = house:GetBuildingLevelUpNeedItemByIndex(pieceId, i)
    costs[i] = { item = item, count = count }
  end
  return costs
end

-- What the next level of furniture costs; nothing while it is damaged or being upgraded.
function M.OfFurnitureUpgrade(id)
  local furniture = Mox.Manager.FurnitureMgr.Instance:GetFurnitureById(id)
  return Items.Parse(furniture.UpgradeEnd == 0 and not furniture:NeedRepair() and Config.Furniture[furniture.userFurniture.relatedId].UpgradeStuff)
end

function M.OfRepair(thing) return M.Of(thing:GetRepairNeedItems()) end

-- Turns a map of the client, which may be nil, into a list of { item, count }.
function M.Of(needs)
  local costs = {}
  local each = needs and needs:GetEnumerator()
  while each and each:MoveNext() do costs[#costs + 1] = { item = each.Current.Key, count = each.Current.Value } end
  return costs
end

function M.Lacking(costs)
  local lacking = {}
  for _, cost in ipairs(costs) do
    if Items.Count(cost.item) < cost.count then lacking[#lacking + 1] = Items.Name(cost.item) end
  end
  return lacking
end

function M.CanPay(costs) return #M.Lacking(costs) == 0 end

-- Whether the player can pay; if not, he is told what is missing.
function M.Covers(costs)
  local lacking = M.Lacking(costs)
  if #lacking > 0 then Items.Tell(View.Say(NotEnough, table.concat(lacking, ', '))) end
  return #lacking == 0
end

-- Names for materials that can be counted. The others, such as wood, have no plural.
local counted = {
  [1701] = function(isOne) return isOne and T'berry' or T'berries' end,
  [1703] = function(isOne) return isOne and T'plank' or T'planks' end,
  [1707] = function(isOne) return isOne and T'hide' or T'hides' end,
}

local function inWords(cost)
  if counted[cost.item] then return cost.count .. ' ' .. counted[cost.item](cost.count == 1) end
  return T('%d %s', cost.count, View.Say(Config.Item[cost.item].Name):lower())
end

function M.Say(costs)
  local parts = {}
  for i, cost in ipairs(costs) do parts[i] = inWords(cost) end
  return table.concat(parts, ', ')
end

return M
