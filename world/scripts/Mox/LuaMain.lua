-- The main script. The client calls the functions of its table.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'

PanelMgr.Start()
Data.DropManager = require 'Mox/Manager/DropManager'
Data.BossViewManager = require 'Mox/Manager/BossView'
require 'Mox/Utils/SceneLoading'
local PlaceChange = require 'Mox/Manager/PlaceChange'
local Stage = require 'Mox/Manager/Stage'
local notices = require 'Mox/GUI/Hud/Notices'

-- If one of these scripts is broken, the game carries on without it.
for _, feature in ipairs {
  'Mox/Utils/ZrTool/Event',
  'Mox/Manager/Draughts',
  'Mox/Manager/Pulse',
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

-- Called when the hero leaves a place.
function M.ClearGameData(raidId)
  PlaceChange.Note()
  notices:Clear()
  PanelMgr.CloseAll()
end

-- Called when the connection is lost: the client empties the place until the server sends the hero there again.
function M.LosePlace() Stage.Lose() end
M.NoteBroken = Stage.NoteBroken

-- Called with all the draughts that are still affecting the hero: at each log-in, if the server knows them, and with none when the player changes.
function M.TakeDraughts(buffs) require('Mox/Manager/Draughts').TakeAll(buffs) end

-- Called for each quest that the hero has handed in, at log-in and whenever his quests change.
function M.RememberQuest(quest) require('Mox/Manager/People').Remember(quest) end

-- Called when an attack leaves a buff on the hero.
function M.GiveBuff(buff, attacker) require('Mox/Manager/Draughts').Suffer(buff, attacker) end

-- Called for each group of guards in a level.
function M.ProtectEnemyColors(...) require('Mox/GUI/Hud/UnitPlates').MarkGuards(...) end

-- Called when something other than a draught, such as a quest, has started or ended a buff.
function M.ChangeBuffs(buffs)
  local Draughts = require 'Mox/Manager/Draughts'
  Draughts.Take(buffs)
  Draughts.Give()
end

function M.LogOut()
  Routines.StopAll()
  Stage.LogOut()
  notices:Clear()
  PanelMgr.LogOut()
end

return M
