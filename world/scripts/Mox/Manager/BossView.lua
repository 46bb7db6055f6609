-- The client doesn't create a name plate for bosses. This gives them the same plate as any other enemy, and a bar at the top of the screen.
local Plates = require 'Mox/GUI/Hud/UnitPlates'

return {
  SetBoss = function(pid)
    Plates.CreateEnemy(Data:GetPlayerUnit(pid))
    require('Mox/GUI/Fight/Boss').Note(pid)
  end,
}
