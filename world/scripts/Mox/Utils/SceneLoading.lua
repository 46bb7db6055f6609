-- How the login screen and the places are loaded.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Loading = require 'Mox/GUI/Panel/Loading'
local Routines = require 'Mox/Utils/Routines'
local GuiMgr, MoxMain = Mox.GUI.GuiMgr, Mox.MoxMain
local LoadingUtils, PanelId = Mox.Utils.LoadingUtils, Mox.GUI.PanelId

local SceneSeconds, SceneShare = 20, 0.4   -- how much of the loading bar the scene takes; the client reports the rest

local M = {}
local loading   -- the place being loaded: its task, and the table that the client keeps checking
local closing   -- the task that closes the loading panel

function M.Login()
  M.Cancel()
  PanelMgr.Close(PanelId.SWITCHLOADING)
  GuiMgr.Instance:ResetAnchors()   -- since the interface has been recreated
  GuiMgr.Instance.uiRoot.gameObject:KeepAcrossScenes()
  PanelMgr.LoadAhead(PanelId.WAITING_MSG, true)
  PanelMgr.LoadAhead(PanelId.BUBBLE_MSG, true)
  PanelMgr.CheckShow(PanelMgr.LOGIN)
  Mox.Engine.AudioManager.Instance:PlaySceneAudio('music_login', '')
  return { isDone = true }
end

local function loadScene(raid)
  Data.raidType = Config.Raid[raid] and Config.Raid[raid].Type or 0
  local row = Config.Raid[raid] and Config.Scene[Config.Raid[raid].SceneId]
  -- The place then uses the old scene, since otherwise the loading screen would stay for ever.
  if not row then return LogError('the tables have no scene for raid ' .. raid) end
  local name = row.SceneFileClient
  local scene = Mox.Engine.ResourceMgr.Instance:LoadScene(name)
  local shown = 0
  local ready = Routines.WaitFor(function()
    Loading.AddProgress((scene.Progress - shown) * SceneShare)
    shown = scene.Progress
    return scene.isDone
  end, SceneSeconds)
  if not ready then LogError("the scene '" .. name .. "' did not load") end
  Loading.AddProgress((1 - shown) * SceneShare)
end

local function loadPlace()
  PanelMgr.Close(PanelMgr.LOGIN)
  local raid = Data.CurrentRaidId
  if raid == Ids.Raid.neighbor1 or raid == Ids.Raid.neighbor2 or raid == Ids.Raid.Ladder then Loading.OpenVisit() else Loading.Open() end
  loadScene(raid)
  Messages.SendMessage(Events.SYNC_ENTER_SCENE)
  Mox.Engine.PreloadMgr.Instance:TryFreeRaidResCache()
  if raid == Ids.Raid.World then
    LoadingUtils.CreateWorld()
    LoadingUtils.CreateWorldHud()
  else
    LoadingUtils.CreateHero()
  end
end

function M.Raid(isLogin)
  M.Cancel()
  local state = { isDone = false }
  local task = Routines.Start(function()
    -- Loading counts as done even after an error: half a place is better than a loading screen that stays for ever.
    local ok, fault = xpcall(loadPlace, debug.traceback)
    if not ok then LogError(fault) end
    state.isDone = true
  end)
  loading = { task = task, state = state }
  return state
end

-- Called when the player moves on to another place, or logs out, while a place is still loading.
function M.Cancel()
  PanelMgr.Close(PanelId.LOADING)
  if loading then
    Routines.Stop(loading.task)
    loading.state.isDone = true   -- the client keeps checking this until it is true
  end
  if closing then Routines.Stop(closing) end
  loading, closing = nil, nil
end

-- Sent when the player has decided to leave his home despite being poorly equipped.
Messages.AddMessageListener(Events.MESSAGE_CHAT_EJECT_OUT, function() Mox.Manager.GatherMgr.Instance:GoToWorld() end)

-- Sent when the hero has loaded, with the usual camera. In places where two sides fight, each side has its own camera angle.
Messages.AddMessageListener(Events.PLAYER_LOAD, function()
  local raid = Config.Raid[Data.CurrentRaidId]
  if raid and #(raid.BattleCameraParameters or {}) > 0 then Data.gameViewManager:ChangeGameViewByCamp() end
end)

-- Sent when the place has loaded: now the client may ask the server for its content.
Messages.AddMessageListener(Events.LOAD_COMPLETE, function() MoxMain.Instance.canEnterGame = true end)

-- These load before the loading screen closes, so that the game doesn't stutter then. The chat and questions also have to open at once: until they do, the keys
-- that the player presses steer the hero.
local inPlace = { PanelId.HUD, PanelId.JOYSTICK, PanelId.HURT_EFFECT, PanelId.CHAT_MAIN, PanelId.MESSAGE }
local onMap = { PanelId.WorldHUD, PanelId.CHAT_MAIN, PanelId.MESSAGE }

Messages.AddMessageListener(Events.SWITCH_SCENE_FINISHED, function()
  local panels = Data.CurrentRaidId == Ids.Raid.World and onMap or inPlace
  for _, panel in ipairs(panels) do PanelMgr.LoadAhead(panel) end
  if panels == onMap then   -- so that the map isn't left bare when the player sets out for the Ring or a neighbour's home
    PanelMgr.LoadAhead(PanelId.LOADING)
    Mox.GUI.LoadingPanel.LoadPicturesAhead()
  end
  closing = Loading.Finish(panels, function()
    Messages.SendMessage(Events.MESSAGE_ON_CLOSE_LOADING)
    PanelMgr.CheckShow(panels[1])
  end)
end)

return M
