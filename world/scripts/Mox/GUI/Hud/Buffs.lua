-- Shows an icon and the seconds left for each of the hero's buffs, except for hidden ones.
local Draughts = require 'Mox/Manager/Draughts'

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Refresh(view)
  self.second = Draughts.Second()
  view:Repeat('', Draughts.Shown(), function(cell, buff)
    cell:Icon('Icon', buff.icon)
    cell:Text('Left', T('%s s', buff.left))
  end)
end

function M:Update()
  if self.second ~= Draughts.Second() then self:Refresh(self.view) end
end

return M
