-- Brings the people, and the things that quests ask for, to their places. Where each belongs stands in the table NormalNpc.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local GameDataMgr = Mox.Engine.GameDataMgr

local FirstPid = 4000000000   -- above players, pets and buildings, who share one row of numbers
local Room = 1.5              -- metres to the hero

-- Where the hero has stayed since he was last seen, nobody else begins: who has a round is at another of its points.
local function startOf(row)
  local place, hero = Engine.Vector3.New(row.MapX, 0, row.MapZ), GameDataMgr.Instance.myPlayerUnit
  local function isFree(at) return not hero or Engine.Vector3.Distance(at, hero.LocalPosition) > Room end
  if row.WayPonitId == 0 or isFree(place) then return place end
  for _, point in ipairs(Config.WayPoints[row.WayPonitId].Points) do
    local at = Engine.Vector3.New(point.x, 0, point.z)
    if isFree(at) then return at end
  end
  return place
end

Messages.AddMessageListener(Events.LOAD_COMPLETE, function()
  -- A neighbour's home has the same scene, but is his own.
  if Mox.Manager.WorldMapMgr.Instance:IsInNeighborHome() then return end
  local people = Mox.Units.Npc.NpcMgr.LivingIn(Config.Raid[GameDataMgr.Instance.CurrentRaidId].SceneId)
  for i = 0, #people - 1 do
    local row, npc = Config.NormalNpc[people[i]], Jq.Game.SceneNpcInfo.New()
    npc.Id, npc.NpcId = FirstPid + row.Id, row.Id
    npc.Position, npc.RotateY = startOf(row), row.Angle
    GameDataMgr.Instance.playerUnits:CreateNpc(npc)
  end
end)
