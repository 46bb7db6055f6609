-- What the casts of the hero and of bosses put into the scene: creations and beams. They are for the eye; the damage is the skill's.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local Routines = require 'Mox/Utils/Routines'
local Data, Fight = Mox.Engine.GameDataMgr.Instance, Mox.Engine.FightManager

local BURNING = 53740045

local bosses = {}   -- their ids, as keys
local shown = {}    -- by unit id, the cast that was last seen to
local lastId = 0

local function create(unit, skill, creation)
  lastId = lastId + 1
  local info = Jq.Game.SceneCreationInfo.New()
  info.Id, info.CreationId, info.ParentId, info.SkillStateId = lastId, creation, unit.Pid, skill.Id
  info.ParentPosition, info.Position = unit.LocalPosition, unit.LocalPosition
  info.Rotate, info.Time = unit.FacingDirection, Config.Creation[creation].Time
  Fight.PlayCreation(info)
end

local function follow(unit)
  local cast = unit and unit.State.ActionStateData
  if not cast or shown[unit.Pid] == cast then return end
  shown[unit.Pid] = cast
  local skill = Config.Skill[cast.StateData.Id]
  if not skill then return end
  for _, creation in ipairs(skill.CreationTemplate or {}) do create(unit, skill, creation) end
  if skill.LinkEffectId ~= 0 and unit.lockTargetId ~= 0 then
    unit:PlaySkillStateEffet(unit.lockTargetId, skill.Id, unit.LocalEulerAngles, unit.LocalPosition, 0)
  end
end

-- An enemy whom a flame has touched burns for a while.
local function kindle()
  local touched = Data.AskCreationTouchPlayerHitIdList
  if touched.Count == 0 then return end
  for i = 0, touched.Count - 1 do
    local unit = Data:GetPlayerUnit(touched[i])
    if unit and unit.ClientData.Type == Jq.Game.EntityType.Enemy then
      Mox.Engine.EffectMgr.Instance:PlayEffectsForUnit(unit, BURNING, unit.LocalPosition, true, 0, 0)
    end
  end
  touched:Clear()
  Data.AskCreationTouchPlayerCreationInstanceIdList:Clear()
end

local function watchCasts()
  shown = {}
  while true do
    follow(Data.myPlayerUnit)
    for id in pairs(bosses) do
      local boss = Data:GetPlayerUnit(id)
      if boss then follow(boss) else bosses[id], shown[id] = nil, nil end
    end
    kindle()
    coroutine.yield()
  end
end

Messages.AddMessageListener(Events.MODEL_LOAD_COMPLETE, function(message) bosses[message.Body] = true end)

Routines.InEveryPlace(watchCasts)
