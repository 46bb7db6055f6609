-- Moves things between the bag and other stores (chests, packs, crates), and shows the contents of both in slots.
local Items = require 'Mox/GUI/Items'
local Sounds = require 'Mox/Manager/Sounds'

local Drawing = 7

local M = {}

-- Each stack has a request of its own, so that one for which there is no room doesn't keep the others where they are.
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

-- Finds the clicked stack among those that the list shows now; nil if it has gone. The click may have waited for other requests, which have moved it.
function M.Still(shown, stack)
  for _, other in ipairs(shown) do
    if other.m_EquipUUID == stack.m_EquipUUID and other.m_ItemID == stack.m_ItemID and other.m_ItemCount == stack.m_ItemCount then return other end
  end
end

-- side: a view with a Text "Room" and a List of slots. stacks: a list of the client. more: a table of things that take no room.
function M.Show(side, stacks, room, clicked, more)
  local slots = {}
  for i = 1, math.max(room, #stacks) do slots[i] = i <= #stacks and stacks[i - 1] end
  for _, stack in ipairs(more or {}) do slots[#slots + 1] = stack end
  side.shown = {}
  for i = 0, #stacks - 1 do side.shown[i + 1] = stacks[i] end
  for _, stack in ipairs(more or {}) do side.shown[#side.shown + 1] = stack end
  side:Text('Room', #stacks .. ' / ' .. room)
  side:List('List', slots, function(slot, stack)
    slot:Slot('', stack and Items.OfStack(stack) or nil)
    slot:Click('', function()
      local there = stack and M.Still(side.shown, stack)
      if there then clicked(there) end
    end)
  end)
end

return M
