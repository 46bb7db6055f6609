local M = require('Mox/GUI/Engine/Window').Define()

-- Who had no materials has left none.
function M:Open()
  if Mox.Manager.PickBodyMgr.Instance:GetPickBodyDataCount() == 0 then self:Close() end
end

return M
