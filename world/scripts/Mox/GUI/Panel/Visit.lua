-- Starts the loading screen that the client itself runs.
local Items = require 'Mox/GUI/Items'
local View = require 'Mox/GUI/Engine/View'

local M = {}
function M.New() return M end   -- there is only one such panel

local panel, view

-- The fighter who waits in the Ring for a hero of that level; nil if the tables have none.
local function rivalFor(level)
  local spot = Config.Event[Config.Scene[Config.Raid[Ids.Raid.Ladder].SceneId].EventId[1] or 0]
  local rival = spot and Jq.ConfigGen.EnemyConfig.GetConfig(spot.ZombieValue[1] or 0)
  return rival and rival:RankFor(level)
end

-- The client shows the face once the place has loaded.
local function present(fighter, level, name, strength)
  view:Show(fighter, true)
  view:Show(fighter .. '/Face', false)
  view:Component(fighter, Mox.GUI.ArenaCharacterInfo):SetCharacterInfo(tostring(level), name, T('Strength %s', strength))
end

function M:Awake(go) panel, view = go:GetComponent(typeof(Mox.GUI.LoadingPanel)), View.New(go) end

function M:OnShow()
  panel:Begin()
  local isDuel = Data.CurrentRaidId == Ids.Raid.Ladder
  view:Text('Way', isDuel and T'Into the Ring…' or T'Visiting your neighbour…')
  if not isDuel then return end
  local hero = Items.Hero()
  local rival = rivalFor(hero.level)
  present('Own', hero.level, Data.myProfile.name, hero.Strength)
  if rival then present('Rival', rival.Level, View.Say(rival.Name), rival.Strength) end
end

return M
