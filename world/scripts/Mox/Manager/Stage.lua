-- Sets up a scripted level when it has loaded, and runs the tasks of its events until the hero leaves it.
local PlaceChange = require 'Mox/Manager/PlaceChange'
local Routines = require 'Mox/Utils/Routines'
local TriggerManager, RoomMgr = Mox.Share.TriggerManager, Mox.Share.RoomMgr

local M = {}
local tasks = {}
local raid, since, deeds = nil, nil, {}   -- the loaded place, when it began, and what its events have changed
local left                                -- the same three for a place that is out of sight while the player looks at the map or has no connection
local EndCard = 1510

function M.Run(body) tasks[#tasks + 1] = Routines.Start(body) end

-- Records a change. When the level has been reloaded after a lost connection or a look
-- at the map, its function Redo is called, and again when the level becomes visible.
function M.Note(deed) deeds[#deeds + 1] = deed end

-- Keeps broken crates and barrels broken when the place is reloaded.
function M.NoteBroken(path)
  M.Note({ Redo = function(isShown)
    local prop = not isShown and Engine.Scenes.Find(path, true)
    if prop then prop:GetComponent(typeof(Mox.Share.BreakableObjects)):Remove() end
  end })
end

-- Called when the level goes out of sight, or as soon as the connection is lost. If the player returns to the same level, it must be as he left it.
function M.Lose()
  left = left or { raid = raid, since = since, deeds = deeds }
  for _, task in ipairs(tasks) do Routines.Stop(task) end
  tasks, deeds = {}, {}
end

PlaceChange.Clears(M.Lose)

function M.LogOut() left = nil end

local function redo(isShown)
  M.isRedoing = not isShown
  for _, deed in ipairs({ table.unpack(deeds) }) do deed.Redo(isShown) end
  M.isRedoing = false
end

Messages.AddMessageListener(Events.LOAD_COMPLETE, function()
  raid, since = Data.CurrentRaidId, Data.PlaceSince
  local name, hero = tostring(raid), Data.myPlayerUnit
  TriggerManager.Instance:InitCurrentStage(name)
  require('Mox/Manager/LingSceneManager').Call()
  TriggerManager.Instance:InitNonAOINpc(name)
  if hero then RoomMgr.Instance:SetStartPosition(hero.LocalPosition) end
  -- Other servers don't say when the place began, so this may be a new one.
  if left and Data.ServerKnowsAdditions and left.raid == raid and left.since == since then
    deeds = left.deeds
    redo(false)
  end
  -- The stage's first room is entered after every load, even after a lost connection. By itself, the client would only enter it on a normal arrival.
  local stage = Engine.Scenes.Find('Stages/' .. name)
  local room = stage and stage:GetComponent(typeof(Mox.Share.SceneStageInfo)).initRoom
  if room then room:EnterRoom() end
end)

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  if raid == Ids.Raid.World then return end
  if left and left.deeds == deeds then redo(true) end
  left = nil
  -- A player who returns to a place may be in a room that he hasn't walked into, so that room is entered here. Its events may move him to another one.
  local hero, entered = Data.myPlayerUnit, {}
  while hero do
    local _, room = RoomMgr.Instance:StayRoom(hero.LocalPosition)
    if not room then return end
    room.gameObject:GetComponent(typeof(Engine.BoxCollider)).Enabled = false
    if entered[room.roomId] then return end
    entered[room.roomId] = true
    room:EnterRoom()
  end
end)

Messages.AddMessageListener(Events.GAME_END_SHOW, function(message) require('Mox/GUI/Engine/PanelMgr').CheckShow(EndCard, message.Body) end)

-- Some parts of a scene may load later than the rest. The client waits for this event before it starts their animations.
Messages.AddMessageListener(Events.SWITCH_SCENE_FINISHED, function() Messages.SendMessage(Events.START_UP_SCENE_DONE) end)

return M
