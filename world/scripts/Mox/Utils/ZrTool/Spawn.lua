-- The base of the events that bring enemies. The server creates the enemies; this only shows a puff of smoke for each.
local PlaceChange = require 'Mox/Manager/PlaceChange'
local Smoke = 53740008
local known = {}   -- enemies who have already appeared. Several events may be waiting at once, and the first to notice a new enemy shows the smoke

PlaceChange.Clears(function() known = {} end)

local function newcomers()
  local units, found = Data.playerUnits:GetUnits(), {}
  for i = 0, units.Count - 1 do
    local unit = units[i]
    if unit.ClientData.Type == Jq.Game.EntityType.Enemy and not known[unit.Pid] then
      known[unit.Pid] = true
      found[#found + 1] = unit
    end
  end
  return found
end

-- How many enemies the event brings. If it has weights, only one of its groups comes, and all groups are the same size.
local function count(data)
  local groups, sum = data.Groups or data.SpawnGroups or { data.Group }, 0
  for _, group in ipairs(groups) do sum = sum + Event.Place(group).ChildCount end
  return data.weights and sum // #groups or sum
end

-- This returns a function, since each event needs its own table.
return function()
  return Event.Define(function(data, tool)
    Event.TellServer()
    newcomers()
    local due = count(data)
    while due > 0 do
      Event.Wait(0.05)
      for _, unit in ipairs(newcomers()) do
        due = due - 1
        tool:PlayEffect(Smoke, unit.LocalPosition)
      end
    end
  end)
end
