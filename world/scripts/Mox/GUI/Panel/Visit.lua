-- Starts the loading screen that the client itself runs.
local M = {}
function M.New() return M end   -- there is only one such panel

local panel

function M:Awake(go) panel = go:GetComponent(typeof(Mox.GUI.LoadingPanel)) end
function M:OnShow() panel:Begin() end

return M
