-- Puts people, and the things that quests ask for, into their places, which are listed in the table NormalNpc.

local FirstPid = 4000000000   -- above the numbers of players, pets and buildings
local Room = 1.5              -- the least distance to the hero, in metres

-- Who behaves otherwise after a quest: the gardener works again, and the fox has come home with the hero.
local Gardener, AtWork, Fox = 5101, 6, 5171
local After = {
  [60005501] = function(quests) quests:ChangeNpcAction(Gardener, AtWork) end,
  [60005571] = function(quests) quests:HideNpc(Fox) end,
}

-- Where a person begins. If the hero stands in that place, it is another point of the person's route, so that nobody appears in the hero.
local function startOf(row)
  local place, hero = Engine.Vector3.New(row.MapX, 0, row.MapZ), Data.myPlayerUnit
  local function isFree(at) return not hero or Engine.Vector3.Distance(at, hero.LocalPosition) > Room end
  if row.WayPonitId == 0 or isFree(place) then return place end
  for _, point in ipairs(Config.WayPoints[row.WayPonitId].Points) do
    local at = Engine.Vector3.New(point.x, 0, point.z)
    if isFree(at) then return at end
  end
  return place
end

Messages.AddMessageListener(Events.LOAD_COMPLETE, function()
  local raid = Config.Raid[Data.CurrentRaidId]
  if not raid then return end   -- the client has reported that already
  if Mox.Manager.WorldMapMgr.Instance:IsInNeighborHome() then return end   -- a neighbour's home has the same scene, but Old Bert lives with the player
  local people = Mox.Units.Npc.NpcMgr.LivingIn(raid.SceneId)
  for i = 0, #people - 1 do
    local row, npc = Config.NormalNpc[people[i]], Jq.Game.SceneNpcInfo.New()
    npc.Id, npc.NpcId = FirstPid + row.Id, row.Id
    npc.Position, npc.RotateY = startOf(row), row.Angle
    Data.playerUnits:CreateNpc(npc)
  end
end)

local M = {}

-- Changes people as the quest does once it has been handed in.
function M.Remember(quest)
  if After[quest] then After[quest](Mox.Engine.GameMgr.Instance.NpcMgr.QuestMgr) end
end

return M
