-- What the Use button does with furniture of each kind.
local Costs = require 'Mox/GUI/Panel/BuildCosts'
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local Chest, Shower = 1410, 1

local M = {}

local function open(panel) return function(furniture) PanelMgr.CheckShow(panel, furniture:GetBuildingId()) end end

local function getInto(furniture)
  local needs = Costs.Of(furniture:GetFunctionNeedItems())
  if not Costs.CanPay(needs) then return Items.Tell(T('You need %s', Costs.Say(needs))) end
  if furniture:GetCDLeftTime() > 0 then return Items.Tell(T'You\'re not tired yet') end
  local item = Config.Item[furniture:GetItemId()]
  if item.SubType == Shower and Items.Hero().dirty == 0 then return PanelMgr.CheckShow(Mox.GUI.PanelId.SHOWER_PROMPT_PANEL, furniture) end
  furniture:DoFunction()
end

-- action(furniture) by the "Type" of the furniture's item.
M.byType = { [1] = open(Mox.GUI.PanelId.WORKBENCH), [2] = open(Chest), [3] = open(Chest), [4] = getInto }

function M.Use(furniture)
  local action = M.byType[Config.Item[furniture:GetItemId()].Type]
  if action then action(furniture) end
end

return M
