-- The contents of a crate. The client hides the main interface and opens this panel with { 2, the crate's id }.
local CorpsePlates = require 'Mox/GUI/Hud/CorpsePlates'
local Items = require 'Mox/GUI/Items'
local Stores = require 'Mox/GUI/Stores'
local View = require 'Mox/GUI/Engine/View'
local GatherMgr, GuiUtils = Mox.Manager.GatherMgr, Mox.Utils.GuiUtils
local Take, LookIn, LookAway = 1, 2, 3
local UseLesson, HoldUse = 12800007, 5201

local M = require('Mox/GUI/Engine/Window').Define()

local function spec(stack)
  local wanted = common.ItemSpec.New()
  wanted.itemId, wanted.itemCount = stack.m_ItemID, stack.m_ItemCount
  return wanted
end

-- Each stack is requested separately, so that one that doesn't fit in the bag doesn't keep the others in the crate.
function M:Take(stack)
  self.asked[stack.m_ItemID] = true
  GatherMgr.Instance:SendPickUpResourceReq(self.crate, Take, { spec(stack) })
end

-- Closes the window once the crate is empty. The player is told so, unless he has taken everything
-- himself, or his hero has just died: the crate then held his lost things, which are now where he died.
function M:Emptied()
  local hasAskedForAll = #self.shown > 0
  for _, stack in ipairs(self.shown) do hasAskedForAll = hasAskedForAll and self.asked[stack.m_ItemID] end
  if not hasAskedForAll and not Data.myPlayerUnit.IsDead then Items.Tell(T'Nothing left.') end
  self:Go()
end

function M:Build(view)
  view:ClickForAll('TakeAll', 'List', function()
    local stacks = GatherMgr.Instance:GetGatherItems(self.crate) or {}
    if #stacks == 0 then return self:Close() end
    for i = 0, #stacks - 1 do self:Take(stacks[i]) end
  end)
  self:On(Events.MESSAGE_BOX_RESET_CELL, Events.GATHER_TICK)
  self:Listen(Events.BC_MESSAGE_BOX_CLOSE, function(message)
    if message.Body ~= self.crate then return end
    local crate = GatherMgr.Instance:GetGatherResByGlobalId(self.crate)
    if crate and crate.resource.hp ~= 0 then self:Go() else self:Emptied() end
  end)
end

-- Where players meet, the server tells those looking into the same crate about each other.
function M:Note(action)
  if Data.IsInPvpRaid then GatherMgr.Instance:SendPickUpResourceReq(self.crate, action, {}) end
end

function M:Open(data)
  self.crate, self.shown, self.asked = data[1], {}, {}
  self:Note(LookIn)
  Mox.Tutorial.TutorialSystem.Instance:OnTutorialTrigger(UseLesson, HoldUse)
end

function M:Closed()
  self:Note(LookAway)
  GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL)
end

function M:Refresh(view)
  local crate = GatherMgr.Instance:GetGatherResByGlobalId(self.crate)
  if not crate then return self:Emptied() end
  local record = crate.resource
  local stacks, isFree = record:GetItems(), record:CanUseGatherBoxItems()
  if #stacks == 0 and #self.shown > 0 then return self:Emptied() end
  view:Plain('Title', CorpsePlates.NameOf(record))
  view:Text('Note', isFree and T'Click a stack to take it.' or T('Kept for their owner: %s', View.ShortTime(record:GetLeftFreezeTimeStr())))
  view:Show('Kept', not isFree)
  view:Bar('Kept', record:GetLeftFreezeTimeRate())
  -- Another player may have emptied the crate just as it opened. The button then closes the window.
  view:Usable('TakeAll', isFree or #stacks == 0, T'These are kept for their owner')
  self.shown = {}
  for i = 0, #stacks - 1 do self.shown[i + 1] = stacks[i] end
  view:List('List', stacks, function(slot, stack)
    slot:Slot('', { item = stack.m_ItemID, count = stack.m_ItemCount, dim = not isFree })
    slot:Click('', function() if Stores.Still(self.shown, stack) then self:Take(stack) end end)
  end)
end

return M
