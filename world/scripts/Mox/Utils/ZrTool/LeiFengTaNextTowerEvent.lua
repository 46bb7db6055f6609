-- Moves the hero to the next place in a row, and from the last to the first. The places are
-- this event's object and its siblings. The hero appears a little in front of the centre.
local Clear, Land = 2.4, 53740008

return Event.Define(function(_, tool, event)
  local here = event.transform
  local row = here.Parent
  local there = row:GetChild((here.SiblingIndex + 1) % row.ChildCount)
  local goal = there.Position + there.Forward * Clear
  goal.y = 0
  tool:CastSkillAndTeleport(goal, 0)
  Event.BringPet()
  tool:PlayEffectsForMe(Land, goal)
end)
