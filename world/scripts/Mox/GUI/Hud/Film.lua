-- The button of the login screen that shows the opening film again.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local M = require('Mox/GUI/Engine/Piece').Define()

function M.Ask()
  if not PanelMgr.IsOpen(PanelMgr.LOGIN) then return end
  PanelMgr.Close(PanelMgr.LOGIN)
  Mox.MoxMain.Instance:ShowFilm()
end

function M:Build(view) view:Click('', M.Ask) end

return M
