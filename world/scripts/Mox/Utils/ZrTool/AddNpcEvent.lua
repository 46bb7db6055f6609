-- Somebody appears at a mark, and looks the way it does.
local Event = require 'Mox/Utils/ZrTool/Event'

local FirstPid = 4100000000   -- above those of the people who have a home

return Event.Define(function(data)
  local npc, mark = Jq.Game.SceneNpcInfo.New(), Event.Place(data.Position)
  if Mox.Utils.LuaUtils.GetNpc(data.NpcId) then return end
  npc.Id, npc.NpcId, npc.Position, npc.RotateY = FirstPid + data.NpcId, data.NpcId, mark.Position, mark.EulerAngles.y
  Mox.Engine.GameDataMgr.Instance.playerUnits:CreateNpc(npc)
end, 'lasts')
