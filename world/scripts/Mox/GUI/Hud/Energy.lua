-- What running on the map is paid with.
local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'
local GameDataMgr = Mox.Engine.GameDataMgr

local M = {}   -- M.plate flashes when there is too little

-- What he has, and the most he can have. The server tells it when it spends some; what came back since is reckoned here.
function M.Get()
  local energy = GameDataMgr.Instance.energyInfo
  if not energy then return 0, 0 end
  local rested = energy.energyRestore > 0 and energy:GetDeltaTime() // energy.energyRestore * energy.energyRestorePoint or 0
  -- Kept in the record, or the client would announce it as a gain when the server next tells the energy.
  energy.CurEnergy = math.min(energy.energyMax, energy.actionEnergy + rested)
  return energy.CurEnergy, energy.energyMax
end

-- When it doesn't, the player is told what he can do instead.
function M.Suffices(cost)
  if M.Get() >= cost then return true end
  if M.plate then M.plate:Play() end
  DisplayMessages.ShowMessageContent(T'Too tired to run. Walk, or rest a while.')
  return false
end

return M
