-- Tells the player which wave of enemies has come, until another such event hides that.
return Event.Define(function(data)
  require('Mox/GUI/Hud/LevelNote').Tell('Wave', not data.isHide and T('Wave %d of %d', data.currentWave, data.totalWave) or nil)
end, 'lasts')
