-- Moves the hero to another place instantly.
return Event.Define(function(data, tool)
  tool:CastSkillAndTeleport(Event.Place(data.target).Position, data.skillState)
  Event.BringPet()
end)
