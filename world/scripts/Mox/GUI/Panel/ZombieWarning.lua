-- The client passes a list: nothing, the warning, the advice.
local View = require 'Mox/GUI/Engine/View'

local Seconds = 8   -- it lies where he has to fight

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open(data)
  self.view:Text('Window/Title', View.Say(data[1]))
  self.view:Text('Paragraph/Text', View.Say(data[2]))
  self.closesAt = Engine.Clock.RealNow + Seconds
end

function M:Update()
  if self.isOpen and Engine.Clock.RealNow > self.closesAt then self:Close() end
end

return M
