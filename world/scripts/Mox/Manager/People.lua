-- Brings the people, and the things that quests ask for, to their places. Where each belongs stands in the table NormalNpc.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local GameDataMgr = Mox.Engine.GameDataMgr

local people = { 101, 5201, 5202, 5203 }
local FirstPid = 4000000000   -- above players, pets and buildings, who share one row of numbers

Messages.AddMessageListener(Events.LOAD_COMPLETE, function()
  -- A neighbour's home has the same scene, but is his own.
  if Mox.Manager.WorldMapMgr.Instance:IsInNeighborHome() then return end
  local scene = Config.Raid[GameDataMgr.Instance.CurrentRaidId].SceneId
  for _, id in ipairs(people) do
    local row = Config.NormalNpc[id]
    if row.SceneID == scene then
      local npc = Jq.Game.SceneNpcInfo.New()
      npc.Id, npc.NpcId = FirstPid + id, id
      npc.Position, npc.RotateY = Engine.Vector3.New(row.MapX, 0, row.MapZ), row.Angle
      GameDataMgr.Instance.playerUnits:CreateNpc(npc)
    end
  end
end)
