-- The energy that running on the map costs.
local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'

local M = {}   -- M.plate shows the energy on the map, and flashes when there is too little

-- The player's energy, and the most that he can have. The server only tells it when some is spent; what has come back since is calculated here.
function M.Get()
  local energy = Data.energyInfo
  if not energy then return 0, 0 end
  local rested = energy.energyRestore > 0 and energy:GetDeltaTime() // energy.energyRestore * energy.energyRestorePoint or 0
  -- The client's record needs the new value as well. Otherwise the client would announce it as a gain when the server next tells the energy.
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
