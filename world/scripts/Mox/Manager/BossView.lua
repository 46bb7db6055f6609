-- The client gives a boss no plate by itself; here he gets the same as any enemy.
local Plates = require 'Mox/GUI/Hud/UnitPlates'

return {
  SetBoss = function(pid) Plates.CreateEnemy(Mox.Engine.GameDataMgr.Instance:GetPlayerUnit(pid)) end,
}
