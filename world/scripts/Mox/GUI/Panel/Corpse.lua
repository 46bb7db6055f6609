local Seconds = 15   -- it lies over the health of whom he fights

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open() self:CloseAfter(Seconds) end

return M
