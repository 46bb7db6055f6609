-- Opens the bag. The button has a dot while there is something to put on, and says when the bag is full.
local Items = require 'Mox/GUI/Items'

-- Food doesn't count: even if the quick slot is empty, Q eats the player's best food.
local function isSomethingToWear()
  for position = 1, Items.SecondWeapon do
    if Mox.Manager.EquipmentMgr.Instance:CanShowTip(position) == 1 then return true end
  end
end

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build()
  self:On(Events.MESSAGE_HERO_EQUIP_CAN_EQUIO_STATE_UPDATE, Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.MESSAGE_HERO_EQUIP_UPDATE)
end

function M:Refresh(view)
  if not Items.Hero() then return end
  local taken, room = Items.Room()
  local isFull = taken >= room
  view:Show('Dot', isSomethingToWear())
  view:Show('Sign', not isFull)
  view:Text('Label', isFull and T'Full' or '', 'warning')
end

return M
