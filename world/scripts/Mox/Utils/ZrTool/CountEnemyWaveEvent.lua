-- Shows the number of the current wave of enemies, until another such event hides it.
return Event.Define(function(data)
  require('Mox/GUI/Hud/LevelNote').Tell('Wave', not data.isHide and T('Wave %d of %d', data.currentWave, data.totalWave) or nil)
end, 'lasts')
