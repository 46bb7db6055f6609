-- The window of a vehicle. It is opened with the id of the vehicle's unit.
local Routines = require 'Mox/Utils/Routines'
local VehicleManager = Mox.Manager.VehicleManager

local Pack, Cell = 8, 9

local M = require('Mox/GUI/Engine/Piece').Define(require 'Mox/GUI/Panel/Carrier')

local function burns(item)
  local fuels = Jq.ConfigGen.GameConfig.FuelItemGroup
  for i = 0, #fuels - 1 do
    if fuels[i] == item then return true end
  end
end

-- Asks the server, then lets the hero play the action of getting on. When that ends, the client puts him on the vehicle.
local function getOn(hero, vehicle)
  local skill = Config.Vehicle[vehicle.ClientData.SubType].OnAction
  hero:RideOnRequest(vehicle.Pid)
  if skill == 0 or not Routines.WaitFor(function() return hero.IsDestroy or hero.IsRideOn end, 3) or hero.IsDestroy then return end
  hero:PlayNextActionState(skill, hero.Pid, 0, true)
  hero.State.ActionStateData.vehicleOnAfterActionOver = true
  hero.ClientData.VehicleActionPoint, hero.ClientData.vehicleConfigId = hero.LocalPosition, vehicle.ClientData.SubType
end

function M:Build(view)
  view:Click('Feed', function() VehicleManager.Instance:SendUseOilMessage(self.vehicle) end)
  view:Click('Ride', function()
    self:Close()
    Routines.Start(function() getOn(Data.myPlayerUnit, Data:GetPlayerUnit(self.unit)) end)
  end)
  self:On(Events.MESSAGE_REFRESH_MOTOR_INFO, Events.MESSAGE_MOTOR_BAG_RESET_OIL_CELL, Events.MESSAGE_MOTOR_BAG_RESET_CELL,
    Events.MESSAGE_RESET_COMMON_BAG_CELL)
end

function M:Open(unit) self.unit, self.vehicle = unit, VehicleManager.Instance:GetUniqueIdByUid(unit) end

function M:Refresh(view)
  local unit, vehicles, id = Data:GetPlayerUnit(self.unit), VehicleManager.Instance, self.vehicle
  if not unit then return self:Go() end
  local row, fuel = Config.Vehicle[unit.ClientData.SubType], vehicles:GetVehicleOilByDBId(id)
  view:Text('Title', row.VehicleName)
  view:Text('State', fuel > 0 and T'Ready to ride' or T'The tank is empty')
  view:Usable('Ride', fuel > 0, T'The tank is empty: refuel first')
  self:ShowCarrier(view, {
    store = id, packOperation = Pack, cellOperation = Cell, eats = burns, lacks = T'Put fuel in the can first', full = T'The tank is full', model = Config.GeneralModel[row.ModelId].Model,
    level = fuel, most = vehicles:GetVehicleMaxOilByDBId(id), cell = vehicles:GetBowlItemByDBId(id), pack = vehicles:GetPackItemsByDBId(id) or {}, weight = row.Weight,
  })
end

return M
