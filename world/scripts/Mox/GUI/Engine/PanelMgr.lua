-- Decides which panels open, and when. The client asks here and does the opening itself when it is told to.
local PanelManager, PanelCache, Id = Mox.Manager.PanelManager, Mox.GUI.PanelCache, Mox.GUI.PanelId
local Fight, WindowCover = Mox.Engine.FightManager, Mox.Manager.WindowCover

local M = { LOGIN = 1000 }   -- the client knows no number for it
local Panels = {}    -- number → what its file in world/panels says
local open = {}      -- number → true
local screenPanel    -- the one panel that covers all others
local waiting = {}   -- what is to open without the player's doing: { id, data }, the oldest first
local unasked = {}   -- number → the same, of those that have opened so

local function entry(panel)
  local e = PanelCache.Entry.New()
  e.name = panel.name or panel.template:match('[^/]+$')
  e.path = 'Res/Prefab/GUI/' .. panel.template .. '.prefab'
  e.anchor = Mox.GUI.AnchorType[panel.anchor or 'CenterFront']
  e.cacheType = Mox.GUI.UICacheType[panel.cache or 'Normal']
  e.displayEffect = panel.window or false
  return e
end

-- Once, before the first panel opens. Numbers without a template share one plain window, so that no request goes unseen.
function M.Start()
  PanelManager.Instance.luaPanelMgr = M
  local ids, entries = {}, {}
  for _, panel in ipairs(require 'Mox/Generated/Panels') do
    local id = tonumber(panel.id) or Id[panel.id]
    if id then Panels[id] = panel else LogError('panels/' .. panel.template .. '.json: there is no PanelId ' .. panel.id) end
  end
  for name, id in pairs(Id) do
    Panels[id] = Panels[id] or { template = 'Notice', name = name }
  end
  for id, panel in pairs(Panels) do ids[#ids + 1], entries[#entries + 1] = id, entry(panel) end
  Mox.GUI.GuiMgr.panelCache:LoadUIEntriesFromLua(ids, entries)
end

local function show(id, data)
  local panel = Panels[id]
  if not panel then return LogError('there is no panel ' .. tostring(id)) end
  if panel.screen and screenPanel ~= id then
    M.CloseScreenPanel()
    screenPanel = id
  end
  open[id] = true
  PanelManager.Instance:CheckShowFromLua(id, data)
end

function M.CheckShow(id, data)
  -- A dialogue goes on from line to line; anything else is now the player's own.
  if id ~= Id.DIALOG then unasked[id] = nil end
  show(id, data)
end

function M.Close(id, data)
  if screenPanel == id then screenPanel = nil end
  open[id], unasked[id] = nil, nil
  PanelManager.Instance:CloseFromLua(id, data)
end

local function closeEach(goes)
  local going = {}
  for id in pairs(open) do
    if goes(id) then going[#going + 1] = id end
  end
  for _, id in ipairs(going) do M.Close(id) end
end

function M.CloseScreenPanel()
  if screenPanel then M.Close(screenPanel) end
end

function M:HasScreenPanel() return screenPanel ~= nil or WindowCover.Shows end

-- Nobody threatens the hero, no place is loading, nobody speaks, and no finished quest is told. Lessons in open windows need no more.
function M.IsQuiet()
  return not (Mox.GUI.NoticeUIMsgQueue.IsCelebrating or open[Id.SWITCHLOADING] or open[Id.DEAD] or open[Id.DIALOG] or next(unasked) or Fight.IsHeroThreatened)
end

-- What may come at any time: it leaves the game in reach, or greets him after the log-in, when nobody can hurt him. Anything else would take
-- his keys while somebody comes for him.
local Timely = {}
for _, id in ipairs { Id.LEVEL_UP_PANEL, Id.MESSAGE_ZOMBIE_PANEL, Id.FIRSTDEAD_MESSAGE, Id.CORPSE_PANEL, Id.NOVICE_OPERATION_PANEL, Id.SEVEN_DAY_PANEL } do
  Timely[id] = true
end

-- A notice may lie over a window, but not over a question: if it had to go again, the question would go with it, unanswered.
-- After a log-out there is nothing to open in until the login screen comes.
local function isTimeFor(id)
  -- Not while somebody is at his walls.
  if id == Id.FIRSTDEAD_MESSAGE and not Fight.IsTimeForSmallTalk then return false end
  -- A dialogue may belong to the place into which he has just walked.
  if not Timely[id] and (Fight.IsHunted or id ~= Id.DIALOG and Fight.IsOnHisWay) then return false end
  -- The name of the place is read first.
  if id == Id.MESSAGE and Mox.GUI.NoticeUIMsgQueue.IsNamingPlace then return false end
  -- Whoever builds has something in his hand, or will in a moment: what he has earned he reads afterwards.
  if id == Id.MESSAGE and Mox.Build.BuildModeMgr.Instance.InBuildMode then return false end
  local hasRoom = Mox.GUI.GuiMgr.Instance:GetAnchor(Mox.GUI.AnchorType.CenterFront)
  return hasRoom and M.IsQuiet() and not Fight.HasJustStruck and (id == Id.MESSAGE and not open[id] or not WindowCover.Shows)
end

-- For all that opens without the player's doing: one at a time, and never between him and somebody who strikes him.
function M.ShowWhenCalm(id, data)
  for _, other in ipairs(waiting) do
    if other.id == id and other.data == data then return end
  end
  waiting[#waiting + 1] = { id = id, data = data }
  M.Update()
end

-- Who is threatened has to see and to move: what has opened unasked comes again later.
local function clearTheView(goes)
  if unasked[Id.MESSAGE] then require('Mox/GUI/Panel/MessageBox').TakeAsRead() end
  for id, opened in pairs(unasked) do
    if goes(id) then table.insert(waiting, 1, opened) end
  end
  closeEach(goes)
end

function M.Update()
  if (next(unasked) or open[Id.DIALOG]) and (open[Id.DEAD] or Fight.IsHeroThreatened) then
    -- Whoever he talked to can be asked again.
    clearTheView(function(id) return unasked[id] or id == Id.DIALOG end)
  elseif next(unasked) and Fight.IsHunted then
    clearTheView(function(id) return unasked[id] and not Timely[id] end)
  end
  for i, one in ipairs(waiting) do
    if isTimeFor(one.id) then
      table.remove(waiting, i)
      unasked[one.id] = one
      -- A row of the table Dialog may do something instead of talking.
      if one.id == Id.DIALOG then Mox.Utils.GuiUtils.ShowDialog(one.data) else show(one.id, one.data) end
      if not open[one.id] then unasked[one.id] = nil end
      return
    end
  end
end

-- Loads a panel that shows itself when its time comes.
function M.Prepare(id)
  if not Mox.GUI.GuiMgr.panelCache:GetUICacheObject(id) then
    JqClient.Engine.CoroutineMgr.Instance:StartCoroutine(Mox.GUI.GuiMgr.panelCache:Touch(id))
  end
end

function M.IsOpen(id) return open[id] == true end

-- Questions stay, here and below.
function M.CloseWindows() closeEach(function(id) return Panels[id].window and id ~= Id.MESSAGE end) end

-- Between two places. The loading screen stays, and what waits to be said; but a dialogue belongs to its place.
function M.CloseAll()
  closeEach(function(id) return id ~= Id.SWITCHLOADING and id ~= Id.MESSAGE end)
  for i = #waiting, 1, -1 do
    if waiting[i].id == Id.DIALOG then table.remove(waiting, i) end
  end
end

-- Questions go as well, with the interface that they hang in: one that still counted as open would keep all later ones waiting.
function M.LogOut()
  waiting = {}
  M.CloseAll()
  M.Close(Id.MESSAGE)
end

return M
