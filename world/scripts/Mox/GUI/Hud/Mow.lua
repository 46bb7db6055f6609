local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build() self:On(Events.PLAYER_OPT_GRASS_SELECT_UPDATE) end
function M:Refresh(view) view:Show('', Mox.Manager.GatherMgr.Instance.CanCutGrass) end

return M
