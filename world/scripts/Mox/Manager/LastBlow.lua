-- The blow that ends a fight is seen from near and slowly: the one that fells a place's master, or the last of several enemies.
-- So is the hero's own end. Where players meet, only the camera turns to a fallen master: time goes on for all.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local Data, Kind = Mox.Engine.GameDataMgr.Instance, Jq.Game.EntityType

local Several = 3

local M = {}
local fallen = 0            -- since the hero came, or since the last such blow

-- Animals that hurt nobody don't count.
local function isFoe(unit)
  local row = unit.ClientData.Type == Kind.Enemy and Config.Enemy[unit.ClientData.SubType]
  return row and row.Camp ~= 3 and row.Camp ~= 4 and unit.ClientData.Camp ~= Data.myPlayerUnit.ClientData.Camp
end

local function isLast()
  local units = Data.playerUnits:GetUnits()
  for i = 0, units.Count - 1 do
    local unit = units[i]
    if not unit.IsDead and isFoe(unit) then return false end
  end
  return true
end

function M.Fell(unit)
  local camera, hero = Data.cameraManager, Data.myPlayerUnit
  if not camera or not hero or Data.IsInPvpRaid and (hero.IsDead or not unit.isBoss) then return end
  if unit.Pid == hero.Pid then return camera:EnemyDeathFocus(false) end
  if not isFoe(unit) then return end
  fallen = fallen + 1
  if not unit.isBoss and (fallen < Several or not isLast()) then return end
  fallen = 0
  camera.finalEnemyPos = unit.UpBodyPosition
  camera:EnemyDeathFocus(true)
end

Messages.AddMessageListener(Events.LOAD_COMPLETE, function() fallen = 0 end)

return M
