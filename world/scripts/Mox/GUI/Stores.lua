-- Moves things between the bag and other stores (chests, packs, crates), and shows the contents of both in slots.
local Items = require 'Mox/GUI/Items'
local Sounds = require 'Mox/Manager/Sounds'

local Drawing = 7

local M = {}

-- Each stack is requested separately, so that one that doesn't fit doesn't keep the others where they are.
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

-- Finds the clicked stack among those in the list now; nil if it has gone. The click may have waited for other requests that moved the stack.
function M.Still(shown, stack)
  for _, other in ipairs(shown) do
    if other.m_EquipUUID == stack.m_EquipUUID and other.m_ItemID == stack.m_ItemID and other.m_ItemCount == stack.m_ItemCount then return other end
  end
end

-- Puts stacks (one of the client's lists) into cells for view:Slot, each with its "stack". While a window is open, everything keeps its place, so that a
-- second click hits the same thing; new things go into the first free place. "before" are the previous cells.
function M.Arrange(before, stacks, room)
  local left, cells, count = {}, {}, math.max(room, #stacks)
  for i = 1, #stacks do
    left[i] = Items.OfStack(stacks[i - 1])
    left[i].stack = stacks[i - 1]
  end
  local function settle(isSame)
    for place = 1, count do
      local old = not cells[place] and before[place]
      for i, held in ipairs(left) do
        if old and old.item == held.item and isSame(held.stack, old) then
          cells[place] = table.remove(left, i)
          break
        end
      end
    end
  end
  -- Unchanged stacks return to their places first, then those that have grown or shrunk.
  settle(function(stack, old) return stack.m_EquipUUID == old.id and stack.m_ItemCount == old.count end)
  settle(function(stack, old) return stack.m_EquipUUID == old.id end)
  for place = 1, count do
    local held = cells[place] or table.remove(left, 1) or {}
    cells[place], held.id = held, held.stack and held.stack.m_EquipUUID
  end
  return cells
end

-- side: a view with a Text "Room" and a List of slots, created anew when the window
-- opens. stacks: one of the client's lists. more: a table of things that take no room.
function M.Show(side, stacks, room, clicked, more)
  side.places = M.Arrange(side.places or {}, stacks, room)
  local slots, shown = {}, {}
  for i, held in ipairs(side.places) do slots[i], shown[#shown + 1] = held, held.stack end
  for _, stack in ipairs(more or {}) do
    slots[#slots + 1], shown[#shown + 1] = Items.OfStack(stack), stack
    slots[#slots].stack = stack
  end
  side.shown = shown
  side:Text('Room', #stacks .. ' / ' .. room)
  side:List('List', slots, function(slot, held)
    slot:Slot('', held)
    slot:Click('', function()
      local there = held.stack and M.Still(side.shown, held.stack)
      if there then clicked(there) end
    end)
  end)
end

return M
