-- The energy that running on the map costs.
local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'

local M = {}   -- M.plate shows the energy on the map, and flashes when there is too little

-- The player's current energy and his maximum. The server only sends the energy when some is spent; what has recovered since then is calculated here.
function M.Get()
  local energy = Data.energyInfo
  if not energy then return 0, 0 end
  local rested = energy.energyRestore > 0 and energy:GetDeltaTime() // energy.energyRestore * energy.energyRestorePoint or 0
  -- The client's record needs the new value too. Otherwise the client would announce the recovered energy as a gain when the server next sends it.
  energy.CurEnergy = math.min(energy.energyMax, energy.actionEnergy + rested)
  return energy.CurEnergy, energy.energyMax
end

-- Whether there is enough energy. If not, the player is told what he can do instead.
function M.Suffices(cost)
  if M.Get() >= cost then return true end
  if M.plate then M.plate:Play() end
  DisplayMessages.ShowMessageContent(T'Too tired to run. Walk, or rest a while.')
  return false
end

return M
