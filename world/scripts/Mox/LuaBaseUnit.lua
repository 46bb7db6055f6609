-- The scripts' side of a unit.
local M = {}
M.__index = M

function M.New(pid) return setmetatable({ pid = pid }, M) end

-- The unit is registered.
function M:Init() end

return M
