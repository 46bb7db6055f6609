-- The creations and beams that belong to the skills of the hero and of bosses. Most are only for show; the skill itself does the damage.
local Routines = require 'Mox/Utils/Routines'
local Fight = Mox.Engine.FightManager

local BURNING = 53740045

local M = {}
local areas = {}    -- by a creation's id: what happens to units that it touches, and which units are inside it
local bosses = {}   -- the ids of bosses, as keys
local shown = {}    -- for each unit, the last cast whose creations have been shown
local lastId = 0

-- how may have: at (a place, if it isn't the unit's), target (a unit to follow), and either touched(victim) or entered(victim) and left(victim).
function M.Create(unit, skill, creation, how)
  lastId = lastId + 1
  areas[lastId] = { how = how, inside = {} }
  local info = Jq.Game.SceneCreationInfo.New()
  info.Id, info.CreationId, info.ParentId, info.SkillStateId = lastId, creation, unit.Pid, skill.Id
  info.ParentPosition = how.at or unit.LocalPosition
  info.Position, info.TargetId = info.ParentPosition, how.target and how.target.Pid or 0
  info.Rotate, info.Time = unit.FacingDirection, Config.Creation[creation].Time
  info.ClientEnter, info.ClientLeave = how.entered ~= nil, how.left ~= nil
  Fight.PlayCreation(info)
end

-- Sets an enemy touched by a flame on fire for a while. Returns the effect.
function M.Kindle(unit, seconds)
  if unit.ClientData.Type ~= Jq.Game.EntityType.Enemy then return end
  return Mox.Engine.EffectMgr.Instance:PlayEffectsForUnit(unit, BURNING, unit.LocalPosition, true, seconds or 0, 0)
end

local function follow(unit)
  local cast = unit and unit.State.ActionStateData
  if not cast or shown[unit.Pid] == cast then return end
  shown[unit.Pid] = cast
  local skill = Config.Skill[cast.StateData.Id]
  if not skill then return end
  -- If the skill marks its target area, its creations only show where the attack will land.
  local how = skill.MarkRadius > 0 and { at = cast.position } or { touched = function(victim) M.Kindle(victim) end }
  for _, creation in ipairs(skill.CreationTemplate or {}) do M.Create(unit, skill, creation, how) end
  if skill.LinkEffectId ~= 0 and unit.lockTargetId ~= 0 then
    unit:PlaySkillStateEffet(unit.lockTargetId, skill.Id, unit.LocalEulerAngles, unit.LocalPosition, 0)
  end
end

local function tell(act, victim)
  local unit = act and Data:GetPlayerUnit(victim)
  if unit then act(unit) end
end

local function passOnTouches()
  local victims, creations = Data.AskCreationTouchPlayerHitIdList, Data.AskCreationTouchPlayerCreationInstanceIdList
  for i = 0, victims.Count - 1 do
    local area = areas[creations[i]]
    if area then tell(area.how.touched, victims[i]) end
  end
  victims:Clear()
  creations:Clear()
end

-- Tells creations which units have entered or left them. A unit counts as inside as long as any of its colliders is.
local function passOnVisits()
  local victims, creations = Data.AskCreationEnterOrLeaveHitIdList, Data.AskCreationEnterOrLeaveCreationInstanceIdList
  local ways = Data.AskCreationEnterOrLeaveColliderEnterList
  for i = 0, victims.Count - 1 do
    local area, victim = areas[creations[i]], victims[i]
    if area then
      local before = area.inside[victim] or 0
      local now = math.max(0, before + (ways[i] == Jq.Game.CreationEventType.Enter and 1 or -1))
      area.inside[victim] = now > 0 and now or nil
      if before == 0 and now == 1 then tell(area.how.entered, victim) end
      if before == 1 and now == 0 then tell(area.how.left, victim) end
    end
  end
  victims:Clear()
  creations:Clear()
  ways:Clear()
end

local function anyEnded()
  for id, area in pairs(areas) do
    if not Data:GetCreationUnit(id) then return id, area end
  end
end

-- Removes creations that have ended. The client no longer reports who leaves them, so every unit inside now counts as leaving.
local function forgetEnded()
  for id, area in anyEnded do
    areas[id] = nil
    for victim in pairs(area.inside) do tell(area.how.left, victim) end
  end
end

local function watchCasts()
  shown, areas = {}, {}
  while true do
    follow(Data.myPlayerUnit)
    for id in pairs(bosses) do
      local boss = Data:GetPlayerUnit(id)
      if boss then follow(boss) else bosses[id], shown[id] = nil, nil end
    end
    passOnTouches()
    passOnVisits()
    forgetEnded()
    coroutine.yield()
  end
end

Messages.AddMessageListener(Events.MODEL_LOAD_COMPLETE, function(message) bosses[message.Body] = true end)

Routines.InEveryPlace(watchCasts)

return M
