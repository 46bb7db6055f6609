-- How a place sounds: the echo of its walls, the lower volume behind a window, the groans of zombies that notice the hero, and the music
-- of a fight with a boss.
local Routines = require 'Mox/Utils/Routines'
local Audio, Kind = Mox.Engine.AudioManager.Instance, Jq.Game.EntityType
local WindowCover, Clock = Mox.Manager.WindowCover, Engine.Clock

local FIGHTING = 8             -- a state of units
local Near, Calm = 25, 4       -- metres and seconds
local BetweenGroans = 3        -- seconds from one groan to the next, however many zombies there are
local groans = { 'zombie1_aggressive', 'zombie2_aggressive', 'zombie3_aggressive' }

local M = {}
local task, place            -- task: the one that listens; place: the scene's row
local fights = false         -- whether the boss's music plays
local saidAt = {}

function M.Play(name) Audio:PlayUIAudio(name) end

-- Lets the hero say something, unless he has said it within so many seconds.
function M.Say(name, seconds)
  local now = Clock.RealNow
  if saidAt[name] and now - saidAt[name] < seconds then return end
  saidAt[name] = now
  Audio:PlayPlayerAudio(name)
end

local function usualMusic()
  local name, playing = place.BgmAudios .. '_0', Audio.SceneSoundInstance
  return playing:ContainsKey(name) and playing[name] or nil
end

local function setMusic(boss)
  if boss and not fights then
    if usualMusic() then usualMusic():Stop(true) end
    Audio:SetSound('Music', 'event:/music_boss', true, 1)
  elseif fights and not boss then
    Audio:ClearData()
    if usualMusic() then usualMusic():Start() end
  end
  fights = boss ~= nil
  if boss then Audio:SetMusicPara(boss.ClientData.Hp * 2 < boss.ClientData.MaxHp and 2 or 1) end
end

local function groan(unit)
  local name = groans[unit.Pid % #groans + 1]
  Audio:PlayAudio(name, name, Audio.OtherSoundInstance, unit.PlayerObj, Audio.AudioVolume)
end

-- Finds the boss who is fighting near the hero. On the way it reports the zombies that have just noticed somebody.
local function look(hero, noticed, heard)
  local boss
  local units = Data.playerUnits:GetUnits()
  for i = 0, units.Count - 1 do
    local unit = units[i]
    if unit.ClientData.Type == Kind.Enemy and not unit.IsDead and unit.CanUseRes then
      local fights, isBoss = unit.StateMachine:HasState(FIGHTING), unit.isBoss
      local isNews = fights and not noticed[unit.Pid]
      local isNear = (isNews or isBoss) and Engine.Vector3.Distance(unit.LocalPosition, hero.LocalPosition) < Near
      if isBoss and isNear and (fights or unit.ClientData.Hp < unit.ClientData.MaxHp) then boss = unit end
      if isNews and isNear then
        heard(unit)
        noticed[unit.Pid] = true
      elseif not fights then
        noticed[unit.Pid] = nil
      end
    end
  end
  return boss
end

local function isDead(unit)
  local row = Config.Enemy[unit.ClientData.SubType]
  return row and Config.GeneralModel[row.GeneralModelId].Model == 'zombie'
end

local function watch()
  local noticed, lastGroan, lastFight, boss = {}, -BetweenGroans, -Calm, nil
  local function heard(unit)
    if not isDead(unit) or Clock.Time - lastGroan < BetweenGroans then return end
    lastGroan = Clock.Time
    groan(unit)
  end
  while true do
    Audio:EnableUISnapPause(Data.pauseGame or WindowCover.Shows)
    local hero = Data.myPlayerUnit
    local now = hero and not hero.IsDead and look(hero, noticed, heard) or nil
    if now then lastFight = Clock.Time end
    -- The music goes on when the boss pauses for a moment, but not when he is dead.
    if now or not boss or boss.IsDead or boss.IsDestroy or Clock.Time - lastFight > Calm then boss = now end
    setMusic(boss)
    Routines.Wait(0.2)
  end
end

local function fallSilent()
  Routines.Stop(task)
  Audio:ClearData()
  Audio:EnableUISnapPause(false)
  fights = false
end

require('Mox/Manager/PlaceChange').Clears(fallSilent)

Messages.AddMessageListener(Events.SWITCH_SCENE_FINISHED, function()
  fallSilent()
  local raid = Config.Raid[Data.CurrentRaidId]
  place = raid and Config.Scene[raid.SceneId]
  if not place then return end
  Audio:InitScene(place.Id)
  task = Routines.Start(watch)
end)

return M
