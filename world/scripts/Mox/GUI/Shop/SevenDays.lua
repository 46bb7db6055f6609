local Greetings = require 'Mox/Manager/Greetings'
local View = require 'Mox/GUI/Engine/View'
local LoginActMgr, GuiUtils = Mox.Manager.LoginActMgr, Mox.Utils.GuiUtils

local Days = { 1, 2, 3, 4, 5, 6, 7 }

local M = Greetings.Define()

function M:Build(view)
  view:Click('Claim', function() LoginActMgr.Instance:SendGetRewardReq() end)
  self:Listen(Events.MESSAGE_LOGIN_ACT_ITEM_STATE, function()
    self:Refresh(view)
    self:GoOn()
  end)
  self:Listen(Events.MESSAGE_LOGIN_ACT_STATE, function(message)
    if self.time == message.Body then return end
    self.time = message.Body
    self:Refresh(view)
  end)
end

-- When the window opens by itself after the log-in, the rest of the interface is hidden.
function M:Open(time)
  self.time = time ~= '' and time or nil
  if self:IsGreeting() then GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT) end
  self:GoOn()
end

-- A window that opened by itself closes once the player has claimed everything.
function M:GoOn()
  if self:IsGreeting() and LoginActMgr.Instance.CurrentDay == #Days then self:Close() end
end

function M:Closed()
  if self:IsGreeting() then GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL) end
end

function M:Refresh(view)
  local week = LoginActMgr.Instance
  local claimed, unlocked = week.CurrentDay, week:GetCanGetDayCount()
  view:Repeat('Days', Days, function(card, day)
    local row = Config.SuccessiveLogin[week:GetDataById(day)]
    card:Text('Name', T('Day %s', day), day == claimed + 1 and 'heading' or 'dim')
    card:Slot('Slot', row and { item = row.ItemId, count = row.Num, dim = day <= claimed, chosen = day > claimed and day <= unlocked })
    card:Sprite('State', day <= claimed and 'Check' or day <= unlocked and 'Present' or 'Lock')
    card:Color('State', day <= claimed and 'good' or day <= unlocked and 'accent' or 'dim')
  end)
  local news = unlocked >= #Days and T'No more carts to come.' or T'The next cart is on its way.'
  view:Text('Time', unlocked < #Days and self.time and T('The next cart arrives in %s', View.ShortTime(self.time)) or news)
  view:Usable('Claim', week:CanGetGift(), news)
end

return M
