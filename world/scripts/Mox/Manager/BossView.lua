-- The client itself makes no name plate for a boss. This gives him the same one as any other enemy, and his bar at the top of the screen.
local Plates = require 'Mox/GUI/Hud/UnitPlates'

return {
  SetBoss = function(pid)
    Plates.CreateEnemy(Data:GetPlayerUnit(pid))
    require('Mox/GUI/Fight/Boss').Note(pid)
  end,
}
