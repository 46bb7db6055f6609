-- Counts the frames of each second.
local Clock = Engine.Clock

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open() self.since, self.frames = Clock.RealNow, 0 end

function M:Update()
  if not self.since then return end
  self.frames = self.frames + 1
  local seconds = Clock.RealNow - self.since
  if seconds < 1 then return end
  self.view:Text('Card/Rate', ('%d FPS'):format(math.floor(self.frames / seconds + 0.5)))
  self:Open()
end

return M
