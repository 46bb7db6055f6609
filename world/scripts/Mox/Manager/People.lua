-- Puts people, and the things that quests ask for, in their places, which are listed in the table NormalNpc.

local FirstPid = 4000000000   -- above the numbers of players, pets and buildings
local Room = 1.5              -- the least distance to the hero, in metres

-- People who change after a quest: the gardener works again, and the fox has gone home with the hero.
local Gardener, AtWork, Fox = 5101, 6, 5171
local After = {
  [60005501] = function(quests) quests:ChangeNpcAction(Gardener, AtWork) end,
  [60005571] = function(quests) quests:HideNpc(Fox) end,
}

-- A person's starting place. If the hero is standing there, it is another point on the person's route, so that nobody appears inside him.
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
  if not raid then return end   -- the client has already reported the error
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

-- Changes people as they were changed when the quest was handed in.
function M.Remember(quest)
  if After[quest] then After[quest](Mox.Engine.GameMgr.Instance.NpcMgr.QuestMgr) end
end

return M
