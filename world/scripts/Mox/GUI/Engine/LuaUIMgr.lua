-- Here the client finds the scripts of panels by name. A script is loaded when it is first called.
local scripts = {
  hudPanel = 'Mox/GUI/Hud/UnitPlates',
  raidHudPanel = 'Mox/GUI/Hud/ThingPlates',
  gatherHudPanle = 'Mox/GUI/Hud/CorpsePlates',
  noviceCollectionPanel = 'Mox/GUI/Hud/Goal',
  pvpNoticePanel = 'Mox/GUI/Message/DisplayMessageMgr',
  questPanel = 'Mox/GUI/Hud/Quests',
}
-- Other panels name themselves in their files, as "calledAs".
for _, panel in ipairs(require 'Mox/Generated/Panels') do
  if panel.calledAs then scripts[panel.calledAs] = panel.script end
end

local M = {}

function M.CallLuaUIFunction(panel, name, ...)
  local script = scripts[panel] and require(scripts[panel])
  local f = script and script[name]
  if f then return f(...) end
end

return M
