local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  for _, flag in ipairs { 'TraceLoading', 'AutoSwitchScene' } do
    view:Click(flag, function() view.go:SendMessage(flag .. 'Click') end)
  end
  view:Click('Save', function()
    view.go:SendMessage('SaveDebugFlags')
    self:Close()
  end)
end

-- The check marks only show what was clicked on this visit.
function M:Refresh(view)
  view:Component('TraceLoading/Check', Engine.Sprite).Enabled = false
  view:Component('AutoSwitchScene/Check', Engine.Sprite).Enabled = false
end

return M
