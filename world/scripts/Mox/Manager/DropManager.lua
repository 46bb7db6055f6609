-- Things that lie on the ground belong to the client; the scripts only pass the word on.
local DropMgr = Mox.Manager.DropMgr
local M = {}

function M.AddClientLoot(item, enemy, place, widerBy) DropMgr.Instance:AddClientLoot(item, enemy, place, widerBy or 0) end
function M.Clear() DropMgr.Instance:Clear() end

return M
