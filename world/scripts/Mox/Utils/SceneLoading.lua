-- How the login screen and the places come up.
local Events = require 'Mox/Generated/EventConstants'
local Ids = require 'Mox/Generated/Ids'
local Messages = require 'Mox/Manager/MessageManager'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Loading = require 'Mox/GUI/Panel/Loading'
local Routines = require 'Mox/Utils/Routines'
local GameDataMgr, GuiMgr, MoxMain = Mox.Engine.GameDataMgr, Mox.GUI.GuiMgr, Mox.MoxMain
local PanelId = Mox.GUI.PanelId

local SceneSeconds, SceneShare = 20, 0.4   -- of the loading bar; the client reports the rest

local M = {}
local task

function M.Login()
  GuiMgr.Instance:ResetAnchors()   -- the interface's root is a new one
  GuiMgr.Instance.uiRoot.gameObject:KeepAcrossScenes()
  PanelMgr.Prepare(PanelId.WAITING_MSG)
  PanelMgr.Prepare(PanelId.BUBBLE_MSG)
  PanelMgr.CheckShow(PanelMgr.LOGIN)
  return { isDone = true }
end

local function loadScene(raid)
  local row = Config.Raid[raid] and Config.Scene[Config.Raid[raid].SceneId]
  -- The loading goes on in the old scene: better than a loading screen for ever.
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

function M.Raid(isLogin)
  local state = { isDone = false }
  M.Cancel()
  task = Routines.Start(function()
    PanelMgr.Close(PanelMgr.LOGIN)
    Loading.Open()
    local raid = GameDataMgr.Instance.CurrentRaidId
    loadScene(raid)
    local preload = Mox.Engine.PreloadMgr
    if preload and preload.Instance then preload.Instance:TryFreeRaidResCache() end
    local make = Mox.Utils.LoadingUtils
    if raid == Ids.Raid.World then
      make.CreateWorld()
      make.CreateWorldHud()
    else
      make.CreateHero()
    end
    state.isDone = true
  end)
  return state
end

-- A new place was named before the last one stood.
function M.Cancel()
  if task then Routines.Stop(task) end
  task = nil
end

-- The player wants to leave his home although it isn't ready for that.
Messages.AddMessageListener(Events.MESSAGE_CHAT_EJECT_OUT, function() Mox.Manager.GatherMgr.Instance:GoToWorld() end)

-- The place stands: the client may ask the server for what is in it.
Messages.AddMessageListener(Events.LOAD_COMPLETE, function() MoxMain.Instance.canEnterGame = true end)

Messages.AddMessageListener(Events.SWITCH_SCENE_FINISHED, function()
  Loading.Finish(function()
    Messages.SendMessage(Events.MESSAGE_ON_CLOSE_LOADING)
    PanelMgr.CheckShow(GameDataMgr.Instance.CurrentRaidId == Ids.Raid.World and PanelId.WorldHUD or PanelId.HUD)
  end)
end)

return M
