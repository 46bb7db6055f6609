-- What the casts of the hero and of bosses put into the scene: creations and beams. Most are for the eye; the damage is the skill's.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local Routines = require 'Mox/Utils/Routines'
local Data, Fight = Mox.Engine.GameDataMgr.Instance, Mox.Engine.FightManager

local BURNING = 53740045

local M = {}
local touches = {}  -- by the id of a creation, what is done to whom it touches
local bosses = {}   -- their ids, as keys
local shown = {}    -- by unit id, the cast that was last seen to
local lastId = 0

-- how may say: at (else at the unit), target (whom it hunts), touched(victim).
function M.Create(unit, skill, creation, how)
  lastId = lastId + 1
  touches[lastId] = how.touched
  local info = Jq.Game.SceneCreationInfo.New()
  info.Id, info.CreationId, info.ParentId, info.SkillStateId = lastId, creation, unit.Pid, skill.Id
  info.ParentPosition = how.at or unit.LocalPosition
  info.Position, info.TargetId = info.ParentPosition, how.target and how.target.Pid or 0
  info.Rotate, info.Time = unit.FacingDirection, Config.Creation[creation].Time
  Fight.PlayCreation(info)
end

-- An enemy whom a flame has touched burns for a while.
function M.Kindle(unit)
  if unit.ClientData.Type ~= Jq.Game.EntityType.Enemy then return end
  Mox.Engine.EffectMgr.Instance:PlayEffectsForUnit(unit, BURNING, unit.LocalPosition, true, 0, 0)
end

local function follow(unit)
  local cast = unit and unit.State.ActionStateData
  if not cast or shown[unit.Pid] == cast then return end
  shown[unit.Pid] = cast
  local skill = Config.Skill[cast.StateData.Id]
  if not skill then return end
  -- An enemy's lies where his blow will fall, and does nothing itself.
  local how = unit.ClientData.Type == Jq.Game.EntityType.Enemy and skill.EffectArea > 0 and { at = cast.position } or { touched = M.Kindle }
  for _, creation in ipairs(skill.CreationTemplate or {}) do M.Create(unit, skill, creation, how) end
  if skill.LinkEffectId ~= 0 and unit.lockTargetId ~= 0 then
    unit:PlaySkillStateEffet(unit.lockTargetId, skill.Id, unit.LocalEulerAngles, unit.LocalPosition, 0)
  end
end

local function passOnTouches()
  local victims, creations = Data.AskCreationTouchPlayerHitIdList, Data.AskCreationTouchPlayerCreationInstanceIdList
  if victims.Count == 0 and not next(touches) then return end
  for i = 0, victims.Count - 1 do
    local unit, touched = Data:GetPlayerUnit(victims[i]), touches[creations[i]]
    if unit and touched then touched(unit) end
  end
  victims:Clear()
  creations:Clear()
  for id in pairs(touches) do
    if not Data:GetCreationUnit(id) then touches[id] = nil end
  end
end

local function watchCasts()
  shown = {}
  while true do
    follow(Data.myPlayerUnit)
    for id in pairs(bosses) do
      local boss = Data:GetPlayerUnit(id)
      if boss then follow(boss) else bosses[id], shown[id] = nil, nil end
    end
    passOnTouches()
    coroutine.yield()
  end
end

Messages.AddMessageListener(Events.MODEL_LOAD_COMPLETE, function(message) bosses[message.Body] = true end)

Routines.InEveryPlace(watchCasts)

return M
