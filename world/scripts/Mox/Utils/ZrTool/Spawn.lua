-- The base of the events that bring enemies. The server makes the enemies; this only shows a puff of smoke for each.
local Smoke = 53740008

local function enemies()
  local units, found = Data.playerUnits:GetUnits(), {}
  for i = 0, units.Count - 1 do
    if units[i].ClientData.Type == Jq.Game.EntityType.Enemy then found[units[i].Pid] = units[i] end
  end
  return found
end

-- This returns a function, since each event needs a table of its own.
return function()
  return Event.Define(function(data, tool)
    Event.TellServer()
    local due, known = 0, enemies()
    for _, group in ipairs(data.Groups or data.SpawnGroups or { data.Group }) do due = due + Event.Place(group).ChildCount end
    while due > 0 do
      Event.Wait(0.05)
      for id, unit in pairs(enemies()) do
        if not known[id] then
          known[id], due = true, due - 1
          tool:PlayEffect(Smoke, unit.LocalPosition)
        end
      end
    end
  end)
end
