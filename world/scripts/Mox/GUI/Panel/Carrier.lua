-- What the windows of the pet and the vehicle have in common (panels/kit/Carrier.json).
local Items = require 'Mox/GUI/Items'
local Stores = require 'Mox/GUI/Stores'
local Bag, SlotWeight = Mox.Game.PlayerItemManager, Jq.ConfigGen.GameConfig.StandardWeight

local M = require('Mox/GUI/Engine/Window').Define()

-- "it" describes the pet or the vehicle: store, packOperation and cellOperation, as requests name them; model, level and most; cell, pack and weight;
-- eats(item); and what the player is told if the cell is empty ("lacks"), or if nothing more goes in ("full").
function M:ShowCarrier(view, it)
  self.carried, self.kept = self.carried or view:Part('Carried'), self.kept or view:Part('Kept')
  view:Icon('Looks', it.model)
  view:Counted('Level', it.level, it.most)
  view:Slot('Cell', it.cell and Items.OfStack(it.cell))
  view:Click('Cell', function() if it.cell then Stores.Move(it.cell, it.store, Items.OwnBag, it.cellOperation) end end)
  view:Usable('Feed', it.cell and it.level < it.most, it.level < it.most and it.lacks or it.full)

  local function fitsCell(stack)
    local cell = it.cell
    return it.eats(stack.m_ItemID) and (not cell or cell.m_ItemID == stack.m_ItemID and cell.m_ItemCount + stack.m_ItemCount <= cell.m_StackLimit)
  end
  Stores.Show(self.carried, Bag.Instance.PackItems, select(2, Items.Room()), function(stack)
    Stores.Move(stack, Items.OwnBag, it.store, fitsCell(stack) and it.cellOperation or it.packOperation)
  end)
  Stores.Show(self.kept, it.pack, it.weight // SlotWeight, function(stack) Stores.Move(stack, it.store, Items.OwnBag, it.packOperation) end)
end

function M:Closed() self.carried, self.kept = nil, nil end

return M
