-- The script's side of each unit.
local M = {}
M.__index = M

function M.New(pid) return setmetatable({ pid = pid }, M) end

-- Called when the unit has been registered.
function M:Init() end

return M
