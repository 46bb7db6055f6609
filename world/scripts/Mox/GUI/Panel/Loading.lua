-- The loading screen. The client sets its progress, even before the panel itself has loaded.
local View = require 'Mox/GUI/Engine/View'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'
local Id, LoadingUtils = Mox.GUI.PanelId, Mox.Utils.LoadingUtils

local Speed, Patience = 1.6, 3   -- bar lengths per second; seconds to wait at the end for the bar to fill, and for people and panels to be in place

local M = {}
function M.New() return M end   -- there is only one such panel

local view
local progress, shown, content = 0, 0, ''
local picture = 0   -- the number of the picture that was shown last

function M.Open()
  Mox.GUI.GuiMgr.Instance.loadingSwitchPanel = M
  shown = 0
  PanelMgr.CheckShow(Id.SWITCHLOADING)
end

-- For a visit or a fight in the Ring, the client shows its own loading screen, and this one has no bar to fill.
function M.OpenVisit()
  Mox.GUI.GuiMgr.Instance.loadingSwitchPanel = M
  shown = 1
  PanelMgr.Close(Id.SWITCHLOADING)
  PanelMgr.CheckShow(Id.LOADING)
end

function M.AddProgress(amount) progress = math.min(1, progress + amount) end

function M.SetLoadingContent(text) content = View.Say(text) end

-- Fills the bar, waits for these panels, closes the loading screen, and then calls whenClosed. Returns the task that does this.
function M.Finish(panels, whenClosed)
  progress = 1
  return Routines.Start(function()
    Routines.WaitFor(function() return shown >= 1 and LoadingUtils.PeopleStand and PanelMgr.AreLoaded(panels) end, Patience)
    -- Before a duel, the client shows both fighters for a moment.
    Routines.WaitFor(function() return not Mox.Manager.PanelManager.IsPanelOpened(Id.LOADING) end, 2 * Patience)
    PanelMgr.Close(Id.SWITCHLOADING)
    progress, content = 0, ''
    whenClosed()
  end)
end

function M:Awake(go) view = View.New(go) end

function M:OnShow()
  view:Text('Tip', DisplayMessages.GetRandomTips())
  local pictures = Mox.Engine.GameMgr.LoadingMainTextureList
  if #pictures < 2 then return end
  picture = (picture + math.random(#pictures - 1)) % #pictures   -- never the same picture twice in a row
  view:Component('Picture', Engine.Picture).Texture = pictures[picture]
end

function M:Update()
  shown = math.min(progress, shown + Speed * Engine.Clock.UnscaledDelta)
  view:Bar('Bar', shown)
  view:Text('Percent', math.floor(shown * 100) .. '%')
  view:Text('Text', content ~= '' and content or T'On the way…')
end

return M
