-- Shows the home without the tools of build mode, for a photo. The list's parts are hidden in the meantime.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local BuildModeMgr, Network = Mox.Build.BuildModeMgr, Mox.Facebook.FacebookMgr

local Photo = Mox.GUI.PanelId.SHARE_PANEL
local building = { 'Shelf', 'Advice', 'Stock', 'Repairs', 'Leaving' }

local M = {}

function M.Switch(view, on)
  PanelMgr.Close(Photo)
  if on then BuildModeMgr.Instance:PutDown() end
  if on ~= BuildModeMgr.Instance.EnterShareMode then BuildModeMgr.Instance.EnterShareMode = on end
  for _, part in ipairs(building) do view:Show(part, not on) end
  view:Show('Sharing', on)
end

-- changed() is called when the list has been hidden, and again when it is back.
function M.Bind(view, changed)
  view:Usable('Post', false, T'Take a photo first')
  view:Click('ShowOff', function() M.Switch(view, true); changed() end)
  view:Click('GoBack', function() M.Switch(view, false); changed() end)
  view:Click('Snap', function()
    PanelMgr.CheckShow(Photo)
    view:Usable('Post', true)
  end)
  -- Posting the photo also posts a link, which earns the player his reward.
  view:Click('Post', function()
    view:Usable('Post', false, T'Photo already posted')
    Network.Instance:SharePhoto()
    Network.Instance:Share()
  end)
end

return M
