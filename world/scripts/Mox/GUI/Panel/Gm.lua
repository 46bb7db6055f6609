local views = { [2] = 'OverDrawView', [3] = 'MipMapView' }

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  for button, method in pairs { Run = 'Run', ShowSafeRegion = 'ShowSafeRegion', Hot = 'Hot', ServerOnly = 'ServerOnly', ShowNav = 'ShowNav', Shut = 'Close' } do
    view:Click(button, function() view.go:SendMessage(method) end)
  end
  view:Toggle('Colliders', function(on)
    Data.devProfile.showViewUnitCollider = on
    Data:SaveDevProperty()
    Data.cameraManager:ShowColliderView(on)
  end).Value = Data.devProfile.showViewUnitCollider
  view:Tabs('Views', function(tab)
    -- The current view is hidden first, since it has to give the camera back before the next one takes it.
    for _, name in pairs(views) do view:Show(name, false) end
    if views[tab] then view:Show(views[tab], true) end
  end)
end

return M
