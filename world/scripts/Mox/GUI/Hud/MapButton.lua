local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view) view:Click('', function() Mox.Manager.GatherMgr.Instance:GoToWorld() end) end

return M
