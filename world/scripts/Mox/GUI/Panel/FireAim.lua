local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view) view:Click('Stop', Mox.Engine.FightManager.EndTouchCast) end

return M
