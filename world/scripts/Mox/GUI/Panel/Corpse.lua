local Seconds = 15

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open() self:CloseAfter(Seconds) end

return M
