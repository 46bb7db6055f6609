-- For what belongs to one place: a script that keeps such a thing signs in where it makes it, with PlaceChange.Clears(action).
local M = {}
local clearers = {}

-- Called when the hero leaves a place, also for the login screen. One that fails costs only itself.
function M.Clears(action) clearers[#clearers + 1] = action end

function M.Note()
  for _, action in ipairs(clearers) do
    local ok, fault = pcall(action)
    if not ok then LogError(fault) end
  end
end

return M
