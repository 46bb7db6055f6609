-- Passes the server's messages about things on the ground to the client, which looks after them.
local DropMgr = Mox.Manager.DropMgr
local M = {}

function M.AddClientLoot(item, enemy, place, widerBy) DropMgr.Instance:AddClientLoot(item, enemy, place, widerBy or 0) end
function M.Clear() DropMgr.Instance:Clear() end

return M
