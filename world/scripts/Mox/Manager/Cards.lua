-- How the cards in tables/Ling.json are played. The hero casts the card's skill. Its spirits are creations, and hit the enemies they touch. Only a client
-- that calculates the fight itself knows whom they touch, so cards can't be played where players meet.
local Creations = require 'Mox/Manager/Creations'
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local View = require 'Mox/GUI/Engine/View'
local Fight, Vector3 = Mox.Engine.FightManager, Engine.Vector3
local Foes, TouchCast, EffectMgr = Mox.Engine.Foes, Jq.Game.TouchCastType, Mox.Engine.EffectMgr

local NOBODY = '5400001'
local GREAT_SKILL, GREAT_SECONDS, FIRE_AIM = 1511, 1.3, 1512
local SHAMAN_GOAL = 12700102
local FALL_SECONDS, FALL_FROM = 0.25, Vector3.New(-2, 9, 3)

local M = { ALL = { 1541, 1542 } }

local function skillOf(card) return Config.Skill[Config.Ling[card].SkillID] end
local function strikeOf(card) return Config.Skill[Config.Enemy[Config.Ling[card].EnemyID[1]].OnBirthSkillId] end

local function strike(me, skill, victim)
  if victim.CanBeLocked and Foes.IsFoe(victim) then JqClient.Engine.CoroutineMgr.Instance:StartCoroutine(Fight.DelayAttackEffective(0, me.Pid, victim.Pid, skill.Id)) end
end

-- Whether the card can be played. With "aims", this only shows the circles for aiming.
local function check(me, card, aims) return Fight.CheckSkill(skillOf(card).Id, me.State, me.LocalPosition, 0, not aims, false, 0, false, card) end

local function cast(me, card)
  local skill = skillOf(card)
  if me.IsRideOn or not check(me, card) then return end
  me.lockTargetId = 0
  Fight.ClientCastSkill(me.Pid, skill.Id, me.LocalEulerAngles, me.LocalPosition, false, false, 0, false, true)
  local running = me.State.ActionStateData
  if not running or running.StateData.Id ~= skill.Id then return end
  -- The normal attack has to wait too, or the next swing of a held attack would interrupt the card's skill.
  Data:UpdateSkillCd(Data:GetCurrentNormalSkill(), skill.Cooldown)
  return running
end

-- How far the hero looks for enemies with that skill, even if its row sets no limit.
local function reachOf(skill) return skill.Range > 0 and skill.Range or Jq.ConfigGen.GameConfig.SelectRange end

-- The enemies within the skill's reach, nearest first.
local function foesFor(me, skill)
  local foes, metres, near = {}, {}, Mox.Utils.ZrScriptUtils.GetAttackTargetsRound(me, reachOf(skill))
  for i = 0, near and near.Count - 1 or -1 do
    local unit = near[i]
    if Foes.IsFoe(unit) then foes[#foes + 1], metres[unit] = unit, Vector3.Distance(unit.LocalPosition, me.LocalPosition) end
  end
  table.sort(foes, function(a, b) return metres[a] < metres[b] end)
  return foes
end

local function mark(me, skill)
  Fight.SkillAreaProjector:SetProjectorState(true)
  Fight.ChangeSkillAreaEnabled(true, false)
  while Fight.CurrentSkillCircle == skill.Id do
    local foes, circles = foesFor(me, skill), Fight.CardProjectors
    for i = 0, circles.Count - 1 do
      if foes[i + 1] then circles[i]:InitCardProjector(foes[i + 1]) else circles[i]:SetProjectorState(false) end
    end
    coroutine.yield()
  end
end

-- Sends the card's spirits after enemies. If there are fewer enemies than spirits, several go after the same one.
local function hunt(me, card)
  local foes, touch = foesFor(me, skillOf(card)), strikeOf(card)
  if #foes == 0 then return Items.Tell(View.Say(NOBODY)) end
  if not cast(me, card) then return end
  me:SetFacing(Engine.Angles.Heading(foes[1].LocalPosition - me.LocalPosition))
  for i in ipairs(Config.Ling[card].EnemyID) do
    local from = me.LocalPosition + Vector3.New(0, 2.2, 0) + Engine.Angles.Direction(me.FacingDirection + 60 + 60 * i)
    Creations.Create(me, touch, touch.CreationTemplate[1],
      { at = from, target = foes[(i - 1) % #foes + 1], touched = function(victim) strike(me, touch, victim) end })
  end
end

local function drop(me, touch, at)
  EffectMgr.Instance:PlayParabolaMoveEffects(touch.FlyEffect, at + FALL_FROM, FALL_SECONDS, 0, at, 0)
  local place = Data.CurrentRaidId
  Routines.Wait(FALL_SECONDS)
  if me.IsDead or Data.IsLeaveScene or Data.CurrentRaidId ~= place then return end
  local fire, heat = table.unpack(touch.CreationTemplate)
  local flames, seconds = {}, Config.Creation[fire].Time + 1
  Creations.Create(me, touch, heat, { at = at })
  Creations.Create(me, touch, fire, { at = at,
    entered = function(victim)
      flames[victim.Pid] = Creations.Kindle(victim, seconds)
      strike(me, touch, victim)
    end,
    left = function(victim) EffectMgr.Instance:StopEffectAndSetCache(flames[victim.Pid]) end })
end

local function showGreatSkill()
  PanelMgr.CheckShow(GREAT_SKILL)
  Routines.Wait(GREAT_SECONDS)
  PanelMgr.Close(GREAT_SKILL)
end

-- Drops fire where the player touches the screen, again and again while he keeps touching it.
local function rain(me, card)
  Data.lockTouchCast = TouchCast.Screen
  local running, range, left = cast(me, card), reachOf(skillOf(card)), Data.TouchCastTime
  if not running then return end
  PanelMgr.CheckShow(FIRE_AIM)
  local picture, hasFallen = Routines.Start(showGreatSkill)
  while me.State.ActionStateData == running do
    if Data.TouchCastTime > left then
      local way = Vector3.New(Data.mouseWorldPosition.X, 0, Data.mouseWorldPosition.Z) - me.LocalPosition
      local at = me.LocalPosition + way * math.min(1, range / math.max(way:Length(), range))
      Routines.Start(function() drop(me, strikeOf(card), at) end)
      hasFallen = true
    end
    left = Data.TouchCastTime
    coroutine.yield()
  end
  Routines.Stop(picture)
  PanelMgr.Close(GREAT_SKILL)
  PanelMgr.Close(FIRE_AIM)
  -- If the player found no place for the fire in time, he can play the card again at once.
  if not hasFallen then Data:SyncSkillCd(skillOf(card).Id, 0) end
end

-- Whether the player's goals have led him to the shaman who drops the cards.
function M.AreHeardOf()
  local goal = Mox.Controller.GuideController.Instance:GetCurrentGuideData()
  local shaman = Config.Guide[SHAMAN_GOAL]
  return not goal or not shaman or Config.Guide[goal.guideConfigId].Rank >= shaman.Rank
end

function M.Has(card) return Items.Count(card) > 0 end
function M.Rest() return Data.IsInPvpRaid end

local function objection(me, card)
  if not M.Has(card) then
    return M.AreHeardOf() and T'You don\'t have this card: the Hollow Shaman drops it' or T'You have no card for this key yet'
  end
  if M.Rest() then return T'Cards don\'t work where players meet' end
  if me.transformationState then return T'You need hands to play a card' end
end

-- Whether playing the card now would be pointless. If so, the player is told why.
function M.Refuses(card)
  local me, skill = Data.myPlayerUnit, skillOf(card)
  local isForNobody = not skill.IsTouchCast and not me.IsRideOn and #foesFor(me, skill) == 0
  local why = objection(me, card) or isForNobody and View.Say(NOBODY)
  if why then Items.Tell(why) end
  return why and true or false
end

local pressed   -- the card whose button is being held, unless the player has cancelled it

local function aim(me, card)
  local skill = skillOf(card)
  Fight.CancelSelectSkill()
  check(me, card, true)
  pressed = not me.IsRideOn and card
  if Fight.CurrentSkillCircle ~= skill.Id then return end
  Routines.Start(function()
    mark(me, skill)
    if pressed == card then pressed = nil end
  end)
end

-- Call this when the card's button is pressed and when it is released. If the hero is staggering, the card is played afterwards.
function M.Press(card, down)
  local me, skill = Data.myPlayerUnit, skillOf(card)
  if not me or me.IsDead then return end
  if objection(me, card) then return down and M.Refuses(card) end
  if Data:IsSkillInCd(skill.Id) then return end
  if skill.IsTouchCast then
    if down then return end
    Fight.PlayCard(function()
      if Fight.BeginTouchCast(skill.Id) then Routines.Start(function() rain(me, card) end) end
    end)
  elseif down then
    if M.Refuses(card) then return end
    aim(me, card)
  elseif pressed == card then
    pressed = nil
    Fight.PlayCard(function() hunt(me, card) end)
  end
end

return M
