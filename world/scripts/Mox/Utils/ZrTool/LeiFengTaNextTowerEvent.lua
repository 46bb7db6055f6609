-- Carries the hero from one place of a row to the next, and from the last to the first. The places are the object of the event's room and those beside
-- it. He appears a little before the middle.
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
