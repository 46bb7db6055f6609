-- Decides which panels open, and when. The client asks this script to open or close one, and is then told to do it.
local PanelManager, PanelCache, Id = Mox.Manager.PanelManager, Mox.GUI.PanelCache, Mox.GUI.PanelId
local Routines = require 'Mox/Utils/Routines'
local WindowCover = Mox.Manager.WindowCover

local M = { LOGIN = 1000 }   -- the client has no name for this number
-- Number → script, for panels that have no file in world/panels: the script only asks a question, or shows something in its own way.
local asks = {
  [Id.BUY_VITALITY] = 'Mox/GUI/Hud/MoreEnergy', [Id.MANDATORY_PANEL] = 'Mox/GUI/Hud/MoreEnergy', [Id.RESET_POINT] = 'Mox/GUI/Panel/Recipes',
  [Id.SHOWER_PROMPT_PANEL] = 'Mox/GUI/Hud/Shower', [Id.LENS_PANEL] = 'Mox/GUI/Hud/Film',
}
local Panels = {}    -- number → what its file in world/panels says
local twins = {}     -- number → the number of the panel that shows the same; false for a piece of the HUD, which comes and goes with the rest
local open = {}      -- number → true
local screenPanel    -- the one panel that covers all others

local function entry(panel)
  local e = PanelCache.Entry.New()
  e.name = panel.template:match('[^/]+$')
  e.path = 'Res/Prefab/GUI/' .. panel.template .. '.prefab'
  e.anchor = Mox.GUI.AnchorType[panel.anchor or 'CenterFront']
  e.cacheType = Mox.GUI.UICacheType[panel.cache or 'Normal']
  e.displayEffect = panel.window or false
  e.yields = panel.yields or false
  e.covers = panel.covers or false
  if panel.waitsFor then e.waitsFor = panel.waitsFor end
  return e
end

local function meant(id)
  if twins[id] == nil then return id end
  return twins[id]
end

-- Called once, before the first panel opens.
function M.Start()
  PanelManager.Instance.luaPanelMgr = M
  local ids, entries, cache = {}, {}, Mox.GUI.GuiMgr.panelCache
  for _, panel in ipairs(require 'Mox/Generated/Panels') do
    local id = tonumber(panel.id) or Id[panel.id]
    for name in (panel.also or ''):gmatch('%S+') do twins[Id[name]] = id end
    for name in (panel.holds or ''):gmatch('%S+') do twins[Id[name]] = false end
    for name in ((panel.also or '') .. ' ' .. (panel.holds or '')):gmatch('%S+') do cache:ShareEntry(Id[name], id) end
    if id then Panels[id] = panel else LogError('panels/' .. panel.template .. '.json: there is no PanelId ' .. panel.id) end
  end
  for name, id in pairs(Id) do
    if twins[id] == nil and not asks[id] and not Panels[id] then LogError('world/panels has no file for ' .. name) end
  end
  for id, panel in pairs(Panels) do ids[#ids + 1], entries[#entries + 1] = id, entry(panel) end
  cache:LoadUIEntriesFromLua(ids, entries)
end

-- Preloads a panel, so that it can open without delay. Until then it is hidden, unless it shows itself.
function M.LoadAhead(id, showsItself)
  local cache = Mox.GUI.GuiMgr.panelCache
  if cache:GetUICacheObject(id) then return end
  local load = Mox.Engine.ResourceMgr.Instance:Load(cache:GetPath(id), typeof(Engine.SceneObject), true)
  Routines.Start(function()
    Routines.WaitFor(function() return load.isDone end)
    if load.Resource and not cache:GetUICacheObject(id) then cache:UILoadComplete(id, load.Resource, not showsItself) end
  end)
end

function M.AreLoaded(ids)
  for _, id in ipairs(ids) do
    if not Mox.GUI.GuiMgr.panelCache:GetUICacheObject(id) then return false end
  end
  return true
end

function M.CheckShow(id, data)
  id = meant(id)
  if not id then return end
  if asks[id] then return require(asks[id]).Ask(data) end
  local panel = Panels[id]
  if not panel then return LogError('there is no panel ' .. tostring(id)) end
  if panel.screen and screenPanel ~= id then
    M.CloseScreenPanel()
    screenPanel = id
  end
  open[id] = true
  PanelManager.Instance:CheckShowFromLua(id, data)
end

function M.Close(id, data)
  id = meant(id)
  if not id then return end
  if screenPanel == id then screenPanel = nil end
  open[id] = nil
  PanelManager.Instance:CloseFromLua(id, data)
end

local function closeEach(goes, close)
  local going = {}
  for id in pairs(open) do
    if goes(id) then going[#going + 1] = id end
  end
  for _, id in ipairs(going) do (close or M.Close)(id) end
end

function M.CloseScreenPanel()
  if screenPanel then M.Close(screenPanel) end
end

function M:HasScreenPanel() return screenPanel ~= nil or WindowCover.Shows end

function M.IsOpen(id) return open[meant(id)] == true end

-- Closes all windows by itself, except questions and a chat in which the player is typing.
function M.CloseWindows()
  local written = PanelManager.IsTypedIn(Id.CHAT_MAIN) and Id.CHAT_MAIN
  closeEach(function(id) return Panels[id].window and id ~= Id.MESSAGE and id ~= written end, PanelManager.TakeAway)
end

-- Called between two places. The loading screen stays open, and so does a window in which the player is typing. MessageBox.lua decides which questions close.
function M.CloseAll() closeEach(function(id) return id ~= Id.SWITCHLOADING and id ~= Id.MESSAGE and not PanelManager.IsTypedIn(id) end) end

-- Called at logout, which destroys the interface along with its questions. If one of them still counted as open, all later ones would wait for it.
function M.LogOut()
  closeEach(function(id) return id ~= Id.SWITCHLOADING end)
  M.Close(Id.MESSAGE)
end

return M
