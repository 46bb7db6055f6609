-- The way into build mode, at home only; and the repair of a piece by the Use button.
local Ids = require 'Mox/Generated/Ids'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local Costs = require 'Mox/GUI/Panel/BuildCosts'
local Use = require 'Mox/GUI/Hud/Use'
local View = require 'Mox/GUI/Engine/View'
local BuildModeMgr = Mox.Build.BuildModeMgr

local M = require('Mox/GUI/Engine/Piece').Define()

local function isAtHome() return Mox.Engine.GameDataMgr.Instance.CurrentRaidId == Ids.Raid.Home end

function Use.actions.piece(id)
  local piece = Mox.Manager.BuildingManager.Instance:GetBuildingById(id)
  if not piece or not isAtHome() then return end
  MessageBox.Ask(View.Say(Config.Item[piece:GetItemId()].Name), 'Repair it for ' .. Costs.Say(Costs.OfRepair(piece)) .. '?', 'Repair',
    function() BuildModeMgr.Instance:Repair(tostring(piece:GetGlobalId())) end)
end

function M:Build(view)
  view:Click('', function()
    if not Mox.Engine.GameDataMgr.Instance.myPlayerUnit.IsDead then BuildModeMgr.Instance:Enter() end
  end)
end

function M:Refresh(view) view:Show('', isAtHome()) end

return M
