-- Begins or ends a ride. The event's child, if any, is the plate under the hero. It carries everyone standing on it, and then returns.
local Vector3, Clock = Engine.Vector3, Engine.Clock
local Grip, Rest = 8, 2
local Radius = 1.5   -- the radius of a plate, in metres

local function rides() return Event.Hero() and Event.Hero().PlayerObj.Parent.Name == 'Escalator' end

-- The other units on the plate. The hero's dog is left out, since it is brought along from wherever it is.
local function othersOnPlate()
  local units, hero, found = Data.playerUnits:GetUnits(), Event.Hero(), {}
  local dog = Data:GetPlayerPet(hero.Pid)
  for i = 0, units.Count - 1 do
    local unit = units[i]
    if unit.CanUseRes and not unit.IsDead and unit.Pid ~= hero.Pid and not (dog and unit.Pid == dog.Pid)
      and Vector3.Distance(unit.LocalPosition, hero.LocalPosition) < Radius then found[#found + 1] = unit end
  end
  return found
end

return Event.Define(function(data, tool, event)
  local rode = rides()
  local others = data.start and not rode and Event.Hero() and othersOnPlate() or {}
  -- The hero is put on last, since the client only notices the rooms along the way for the last unit put on.
  for _, other in ipairs(others) do tool:Escalator(other.Pid, true, data.v) end
  tool:Escalator(data.start, data.v)
  if rode or not data.start then return end
  local plate = event.transform.ChildCount > 0 and event.transform:GetChild(0)
  local berth = plate and plate.Position
  Event.HoldHero(function()
    if not rides() then return false end
    if plate then plate.Position = Vector3.Lerp(plate.Position, Event.Hero().LocalPosition + data.v / Grip, math.min(1, Grip * Clock.Delta)) end
    Event.BringPet(Grip * Clock.Delta)
    return true
  end)
  for _, other in ipairs(others) do tool:Escalator(other.Pid, false, data.v) end
  if not plate then return end
  Event.Wait(Rest)
  local from, began = plate.Position, Clock.Time
  local seconds = Vector3.Distance(from, berth) / data.v:Length()
  while Clock.Time < began + seconds do
    plate.Position = Vector3.Lerp(from, berth, (Clock.Time - began) / seconds)
    coroutine.yield()
  end
  plate.Position = berth
end)
