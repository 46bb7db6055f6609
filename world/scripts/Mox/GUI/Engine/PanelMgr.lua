-- Decides which panels open. The client asks here and does the opening itself when it is told to.
local Panels = require 'Mox/GUI/Engine/Panels'
local PanelManager, PanelCache, Id = Mox.Manager.PanelManager, Mox.GUI.PanelCache, Mox.GUI.PanelId

local M = { LOGIN = Panels.LOGIN }
local open = {}      -- number → true
local screenPanel    -- the one panel that covers all others

local function entry(id, panel)
  local e = PanelCache.Entry.New()
  e.name = panel.name or panel.template
  e.path = 'Res/Prefab/GUI/' .. panel.template .. '.prefab'
  e.anchor = panel.anchor
  e.cacheType = panel.cache or Mox.GUI.UICacheType.Normal
  return e
end

-- Once, before the first panel opens. Numbers without a template share one plain window, so that no request goes unseen.
function M.Start()
  PanelManager.Instance.luaPanelMgr = M
  local ids, entries = {}, {}
  for name, id in pairs(Id) do
    Panels[id] = Panels[id] or { template = 'Notice', name = name, anchor = Mox.GUI.AnchorType.CenterFront }
  end
  for id, panel in pairs(Panels) do
    if type(id) == 'number' then
      ids[#ids + 1], entries[#entries + 1] = id, entry(id, panel)
    end
  end
  Mox.GUI.GuiMgr.panelCache:LoadUIEntriesFromLua(ids, entries)
end

function M.CheckShow(id, data)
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
  if screenPanel == id then screenPanel = nil end
  open[id] = nil
  PanelManager.Instance:CloseFromLua(id, data)
end

function M.CloseScreenPanel()
  if screenPanel then M.Close(screenPanel) end
end

function M:HasScreenPanel() return screenPanel ~= nil end

-- Loads a panel that shows itself when its time comes.
function M.Prepare(id)
  if not Mox.GUI.GuiMgr.panelCache:GetUICacheObject(id) then
    JqClient.Engine.CoroutineMgr.Instance:StartCoroutine(Mox.GUI.GuiMgr.panelCache:Touch(id))
  end
end

function M.IsOpen(id) return open[id] == true end

-- Between two places. The loading screen and questions stay.
function M.CloseAll()
  for id in pairs(open) do
    if id ~= Id.SWITCHLOADING and id ~= Id.MESSAGE then M.Close(id) end
  end
end

return M
