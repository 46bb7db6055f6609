-- Moving things between the bag and another store, and showing either in slots.
local Items = require 'Mox/GUI/Items'
local Sounds = require 'Mox/Manager/Sounds'

local Drawing = 7

local M = {}

-- One request for each stack: what has no room doesn't keep the rest where it is.
function M.Move(stack, from, to, operation)
  if stack.m_ItemCategry == Drawing then
    Sounds.Say('voice_workstation_error', 5)
    return Items.Tell(T'Plans stay with you')
  end
  Sounds.Play('drop')
  local spec, piece = common.ItemSpec.New(), Items.Piece(stack.m_EquipUUID)
  spec.itemId, spec.itemCount = piece and piece.equipId or stack.m_ItemID, stack.m_ItemCount
  Mox.Game.FurnitureItemMgr.Instance:ItemMoveMessage({ spec }, to, from, operation or 0)
end

-- side: a view with a Text "Room" and a List of slots. stacks: a list of the client; more: a script's list of what takes no room.
function M.Show(side, stacks, room, clicked, more)
  local slots = {}
  for i = 1, math.max(room, #stacks) do slots[i] = i <= #stacks and stacks[i - 1] end
  for _, stack in ipairs(more or {}) do slots[#slots + 1] = stack end
  side:Text('Room', #stacks .. ' / ' .. room)
  side:List('List', slots, function(slot, stack)
    slot:Slot('', stack and Items.OfStack(stack) or nil)
    slot:Click('', function() if stack then clicked(stack) end end)
  end)
end

return M
