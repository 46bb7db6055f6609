-- The fuel of the vehicle that the hero rides.
local VehicleManager = Mox.Manager.VehicleManager

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build() self:On(Events.MESSAGE_REFRESH_MOTOR_INFO, Events.MESSAGE_HERO_EQUIP_UPDATE) end

function M:Refresh(view)
  local me, vehicles = Data.myPlayerUnit, VehicleManager.Instance
  view:Show('', me and me.IsRideOn)
  if not (me and me.IsRideOn) then return end
  local id = vehicles:GetUniqueIdByUid(me.MountPid)
  local fuel = vehicles:GetVehicleOilByDBId(id)
  view:Bar('Tank/Bar', fuel / vehicles:GetVehicleMaxOilByDBId(id))
  view:Text('Tank/Number', fuel)
  view:Show('Warning', me.userHeroData:CheckShowOilLackTip())
  view:Text('Warning', fuel < 1 and T'Out of fuel: get off to refuel' or T'Low on fuel')
end

return M
