-- The loading screen that the client drives; it only has to be set going.
local M = {}
function M.New() return M end   -- there is one such panel

local panel

function M:Awake(go) panel = go:GetComponent(typeof(Mox.GUI.LoadingPanel)) end
function M:OnShow() panel:Begin() end

return M
