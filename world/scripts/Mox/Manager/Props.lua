-- Crates and barrels are no units, so no skill aims at them. Each of the hero's blows sends an unseen effect ahead, which breaks what it meets.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local Routines = require 'Mox/Utils/Routines'
local GameDataMgr, EffectMgr, Vector3 = Mox.Engine.GameDataMgr, Mox.Engine.EffectMgr, Engine.Vector3

local Swipe, Height, Radius, Speed = 53760010, 0.75, 0.6, 12
local watch

local function strike(hero, cast, skill)
  Routines.Wait(skill.ActionHurtTime)
  if hero.State.ActionStateData ~= cast then return end
  local from = hero.LocalPosition + Vector3.New(0, Height, 0)
  local reach = math.max(2, skill.Range)
  local swipe = EffectMgr.Instance:PlayParabolaMoveEffects(Swipe, from, reach / Speed, 0, from + hero.Forward * reach, 0)
  if swipe then swipe.BindUnitId, swipe.detectRadius = hero.Pid, Radius end
end

local function watchHero()
  local hero, last = GameDataMgr.Instance.myPlayerUnit, nil
  while Engine.Life.Alive(Engine.Scenes.Find('Breakables')) and hero do
    Routines.WaitFor(function() return hero.State.ActionStateData ~= last end)
    last = hero.State.ActionStateData
    local skill = last and Config.Skill[last.StateData.Id]
    if skill and skill.HurtTemplate ~= 0 then strike(hero, last, skill) end
  end
end

Messages.AddMessageListener(Events.LOAD_COMPLETE, function()
  if watch then Routines.Stop(watch) end
  watch = Routines.Start(watchHero)
end)
