-- What happens when the hero drinks a potion. The buff ends when its time is up, or when the hero dies. In each new place, it has to be shown again.
local Routines = require 'Mox/Utils/Routines'
local FightManager = Mox.Engine.FightManager

local Fangs = 10200505   -- the row of Equip for the hero's attacks in another shape

local M = {}
local ends = {}             -- when each buff ends, in the client's seconds
local givers = {}           -- who gave the hero each buff, unless he did so himself
local watch, shape
local changes = 0

local function now() return Data:GetClientSeconds() end

local function active()
  local ids = {}
  for id in pairs(ends) do ids[#ids + 1] = id end
  table.sort(ids)
  return ids
end

-- The client also sets the hero's speed, for example when he sneaks or changes his boots, so this is repeated in every frame.
local function setSpeed(hero)
  local speed = hero.userHeroData:GetMoveSpeed() * hero.BuffedPace
  if not hero.IsRideOn and hero.ClientData.Speed ~= speed then hero.ClientData.Speed = speed end
end

local function takeShape(hero, wanted)
  if wanted == shape then return end
  shape = wanted
  Data.CacheBaseSkill = wanted and Fangs or 0
  -- When the hero gets his own shape back, the screen goes dark for a moment.
  if not wanted then Data.CameraEffectController.cameraCoverEffect:Fade(0.1, 0.1, 0.5) end
  -- When he takes another shape, the picture blurs while the camera moves closer. The effect that moves the camera also ends the blur.
  if wanted then Data.CameraEffectController.radiaBlue.Enabled = true end
  if wanted then FightManager.Transform(hero.Pid, wanted) else FightManager.RestoreTransform(hero.Pid) end
end

local function present(hero)
  local list, wanted = {}, nil
  for i, id in ipairs(active()) do
    local row, buff = Config.Buff[id], Jq.Game.BuffViewData.New()
    buff.Id, buff.ReleaserId, buff.ExpireTime = id, givers[id] or hero.Pid, ends[id]
    list[i] = buff
    if row.TransformId ~= 0 then wanted = row.TransformId end
  end
  -- A dead hero keeps the shape in which he died.
  if not hero.IsDead then takeShape(hero, wanted) end
  FightManager.RefreshBuffList(hero.Pid, list)
  setSpeed(hero)
  changes = changes + 1
end

local function wearOff(hero)
  while next(ends) do
    local over = false
    for id, time in pairs(ends) do
      if time <= now() or hero.IsDead then ends[id], over = nil, true end
    end
    if over then present(hero) else setSpeed(hero) end
    coroutine.yield()
  end
  watch = nil
end

-- Gives the hero these buffs, if the tables have them.
function M.Give(...)
  local hero = Data.myPlayerUnit
  if not hero or hero.IsDead or hero.IsDestroy then return end
  for _, id in ipairs { ... } do
    if Config.Buff[id] then ends[id] = math.max(ends[id] or 0, now() + Config.Buff[id].Duration) end
  end
  present(hero)
  if next(ends) then watch = watch or Routines.Start(function() wearOff(hero) end) end
end

-- Gives the hero a buff left by an attack.
function M.Suffer(id, attacker)
  givers[id] = attacker
  M.Give(id)
end

-- Takes over buffs sent by the server. Each one's "value" is the time at which it ends, or 0 if it has ended.
function M.Take(buffs)
  for i = 0, #buffs - 1 do ends[buffs[i].buffId] = buffs[i].value ~= 0 and Config.Buff[buffs[i].buffId] and buffs[i].value or nil end
end

-- Takes over all the buffs that are affecting the hero, and removes any others.
function M.TakeAll(buffs)
  ends = {}
  M.Take(buffs)
end

-- When the hero leaves a place, the client undoes the effects of the buffs, except for what this script has changed.
require('Mox/Manager/PlaceChange').Clears(function()
  if watch then Routines.Stop(watch) end
  watch, shape = nil, nil
  Data.CacheBaseSkill = 0
  changes = changes + 1
end)

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  if not next(ends) or Mox.Utils.RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) then return end
  for id, time in pairs(ends) do
    if time <= now() or Data.myPlayerUnit.IsDead then ends[id] = nil end
  end
  M.Give()
end)

-- The row of Transformation whose shape the hero has; nil for his own.
function M.Shape() return shape end

-- Returns a different number whenever Shown() would return something different.
function M.Second() return next(ends) and math.floor(now() * 4) * 1000 + changes or changes end

function M.Shown()
  local shown = {}
  for _, id in ipairs(active()) do
    local row = Config.Buff[id]
    if not row.IsHidden then shown[#shown + 1] = { icon = row.Icon, left = math.max(0, math.ceil(ends[id] - now())) } end
  end
  return shown
end

Messages.AddMessageListener(Events.MESSAGE_CD_ITEM_START, function(message)
  local buff = Config.Item[message.Body].GivesBuff
  if buff == 0 then return end
  -- As an animal, the hero can't lift a bottle, so he drinks without that action.
  if shape or Config.Buff[buff].TransformId ~= 0 then M.Give(buff) else M.Give(Ids.Buff.Gulp, buff) end
end)

Messages.AddMessageListener(Events.PLAYER_REVIVE_UPDATE, function() takeShape(Data.myPlayerUnit, nil) end)

return M
