-- Lets the hero break crates and kegs, at which no skill can aim: with each stroke an invisible effect flies ahead, and breaks what it touches.
local Routines = require 'Mox/Utils/Routines'
local EffectMgr, Vector3 = Mox.Engine.EffectMgr, Engine.Vector3

local Swipe = 53760010
local WindUp, Seconds = 0.2, 0.15
local Height, Reach, Radius = 0.75, 1.8, 0.5

local function strike(hero)
  local from = hero.LocalPosition + Vector3.New(0, Height, 0)
  local swipe = EffectMgr.Instance:PlayParabolaMoveEffects(Swipe, from, Seconds, 0, from + hero.Forward * Reach, 0)
  if swipe then swipe.BindUnitId, swipe.detectRadius = hero.Pid, Radius end
end

local function watchHero()
  local hero, last = Data.myPlayerUnit, nil
  if not hero or not Engine.Scenes.Find('Breakables') then return end
  EffectMgr.Instance:CacheEffects(Swipe, hero.LocalPosition, false, 1)
  while true do
    Routines.WaitFor(function() return hero.State.ActionStateData ~= last end)
    last = hero.State.ActionStateData
    if last and not Routines.WaitFor(function() return hero.State.ActionStateData ~= last end, WindUp) then strike(hero) end
  end
end

Routines.InEveryPlace(watchHero)
