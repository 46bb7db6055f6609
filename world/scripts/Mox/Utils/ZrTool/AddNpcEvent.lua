-- Puts a person at a mark, facing the same way as the mark.
local FirstPid = 4100000000   -- above the numbers of the people who live in the scenes

return Event.Define(function(data)
  local npc, mark = Jq.Game.SceneNpcInfo.New(), Event.Place(data.Position)
  if Mox.Utils.LuaUtils.GetNpc(data.NpcId) then return end
  npc.Id, npc.NpcId, npc.Position, npc.RotateY = FirstPid + data.NpcId, data.NpcId, mark.Position, mark.EulerAngles.y
  Data.playerUnits:CreateNpc(npc)
end, 'lasts')
