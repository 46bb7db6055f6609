-- Passes an enemy's introduction to the client, which shows nothing for it.
return Event.Define(function(d, tool)
  tool:ShowEnemyIntroduction(d.enemyName, tostring(d.bounty), d.weakness, d.pos and Event.Place(d.pos), d.duration, d.height)
end)
