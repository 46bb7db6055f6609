-- The scripts' side of the game: its table is what the client calls.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local GameDataMgr = Mox.Engine.GameDataMgr

PanelMgr.Start()
GameDataMgr.Instance.DropManager = require 'Mox/Manager/DropManager'
require 'Mox/Utils/SceneLoading'
require 'Mox/Manager/People'
local notices = require 'Mox/GUI/Hud/Notices'

local M = {}

function M.OnUpdate()
  Routines.Update()
end

-- The place is left; what hangs on it goes.
function M.ClearGameData(raidId)
  notices:Clear()
  PanelMgr.CloseAll()
end

function M.LogOut()
  Routines.StopAll()
  notices:Clear()
  PanelMgr.CloseAll()
end

return M
