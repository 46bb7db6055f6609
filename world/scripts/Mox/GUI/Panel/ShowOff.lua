-- Shows the home without the tools of build mode, for a photo. The list's parts are hidden meanwhile.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Routines = require 'Mox/Utils/Routines'
local BuildModeMgr, Network = Mox.Build.BuildModeMgr, Mox.Facebook.FacebookMgr

local Photo = Mox.GUI.PanelId.SHARE_PANEL
local building = { 'Shelf', 'Advice', 'Stock', 'Repairs', 'Leaving' }

local M = {}
local snapping

function M.Switch(view, on)
  if snapping then Routines.Stop(snapping) end
  if on then BuildModeMgr.Instance:PutDown() end
  if on ~= BuildModeMgr.Instance.EnterShareMode then BuildModeMgr.Instance.EnterShareMode = on end
  for _, part in ipairs(building) do view:Show(part, not on) end
  view:Show('Sharing', on)
end

local function snap(view)
  view:Show('Sharing', false)
  PanelMgr.CheckShow(Photo)
  Routines.WaitFor(function() return PanelMgr.IsOpen(Photo) end, 5)
  Routines.WaitFor(function() return not PanelMgr.IsOpen(Photo) end)
  view:Show('Sharing', true)
  view:Usable('Post', true)
end

-- changed() is called when the list has been hidden, and when it is back.
function M.Bind(view, changed)
  view:Usable('Post', false, T'Take a photo first')
  view:Click('ShowOff', function() M.Switch(view, true); changed() end)
  view:Click('GoBack', function() M.Switch(view, false); changed() end)
  view:Click('Snap', function() snapping = Routines.Start(function() snap(view) end) end)
  -- Posting the photo also posts a link, for which the player gets his reward.
  view:Click('Post', function()
    view:Usable('Post', false, T'This photo is posted')
    Network.Instance:SharePhoto()
    Network.Instance:Share()
  end)
end

return M
