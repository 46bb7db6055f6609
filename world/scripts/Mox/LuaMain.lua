-- The scripts' side of the game: its table is what the client calls.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local GameDataMgr = Mox.Engine.GameDataMgr

PanelMgr.Start()
GameDataMgr.Instance.DropManager = require 'Mox/Manager/DropManager'
GameDataMgr.Instance.BossViewManager = require 'Mox/Manager/BossView'
require 'Mox/Utils/SceneLoading'
local PlaceChange = require 'Mox/Manager/PlaceChange'
local Stage = require 'Mox/Manager/Stage'
local notices = require 'Mox/GUI/Hud/Notices'

-- The game goes on without one of these when it is broken.
for _, feature in ipairs {
  'Mox/Manager/Draughts',
  'Mox/Manager/Pulse',
  'Mox/Manager/Sounds',
  'Mox/Manager/Creations',
  'Mox/Manager/Channels',
  'Mox/Manager/Gale',
  'Mox/Manager/People',
  'Mox/Manager/Calls',
  'Mox/Manager/Mara',
  'Mox/Manager/Pets',
  'Mox/Manager/Logins',
  'Mox/Manager/News',
  'Mox/Manager/Voice',
  'Mox/Manager/Greetings',
  'Mox/Manager/Props',
  'Mox/Manager/Weather',
  'Mox/Manager/Developer',
} do
  local ok, fault = pcall(require, feature)
  if not ok then LogError(fault) end
end

local M = {}

function M.OnUpdate() Routines.Update() end

-- The place is left.
function M.ClearGameData(raidId)
  PlaceChange.Note()
  notices:Clear()
  PanelMgr.CloseAll()
end

-- The line has gone, and the client empties the place until it is sent there again.
function M.LosePlace() Stage.Lose() end

function M.LogOut()
  Routines.StopAll()
  Stage.LogOut()
  notices:Clear()
  PanelMgr.LogOut()
end

return M
