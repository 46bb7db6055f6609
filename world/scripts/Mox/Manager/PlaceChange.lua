-- Tells scripts that the hero is leaving a place. A script that keeps something for one place passes PlaceChange.Clears an action that removes it.
local M = {}
local clearers = {}

-- Calls action whenever the hero leaves a place, even for the login screen. An error in one action doesn't stop the others from being called.
function M.Clears(action) clearers[#clearers + 1] = action end

function M.Note()
  for _, action in ipairs(clearers) do
    local ok, fault = pcall(action)
    if not ok then LogError(fault) end
  end
end

return M
