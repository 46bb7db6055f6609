-- Takes the hero to another place: the camera moves there first, with an effect at each end, and then he appears.
return Event.Define(function(data, tool)
  local goal, arrives = Event.Place(data.position).Position, Engine.Clock.Time + data.time
  for _, effect in ipairs(data.startEffectId) do tool:PlayEffectsForMe(effect, Event.Hero().LocalPosition) end
  tool:CommonTeleportCameraMove(data.time, goal)
  Event.HoldHero(function() return Engine.Clock.Time < arrives end)
  tool:CastSkillAndTeleport(goal, 0)
  Event.BringPet()
  tool:PlayEffectsForMe(data.endEffectId, goal)
end)
