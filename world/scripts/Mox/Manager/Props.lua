-- Lets the hero break crates and kegs, which no skill can target: each of his swings hits whatever is in front of him.
local Routines = require 'Mox/Utils/Routines'

local WindUp = 0.25

local function watchHero()
  local hero, last = Data.myPlayerUnit, nil
  if not hero then return end
  while true do
    Routines.WaitFor(function() return hero.State.ActionStateData ~= last end)
    last = hero.State.ActionStateData
    if last and not Routines.WaitFor(function() return hero.State.ActionStateData ~= last end, WindUp) then Mox.Engine.PhysicsManager.Instance:Strike(hero) end
  end
end

Routines.InEveryPlace(watchHero)
