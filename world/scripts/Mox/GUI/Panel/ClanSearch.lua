-- Lets the player find a clan or create one. As soon as he belongs to a clan, that clan's window opens instead.
local ClanPage = require 'Mox/GUI/Panel/ClanPage'
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local ClanMgr, GameConfig, NeedApply = Mox.Manager.ClanMgr, Jq.ConfigGen.GameConfig, Mox.Clan.ClanEntryMode.NeedApply

local PaidWithItem, BannerRecipe = 2, 5304
local Joining, Founding = 1, 2

local M = require('Mox/GUI/Engine/Window').Define()

local function price()
  if GameConfig.ClanCreateCostType ~= PaidWithItem then return T('%s gold', GameConfig.ClanCreateDiamond) end
  local cost = Items.Parse(GameConfig.ClanCreateItem)[1]
  return cost and Config.Item[cost.item] and Items.Counted(cost.item, cost.count) or ''
end

function M:Build(view)
  self.tab, self.page, self.name, self.sought = Joining, ClanPage.New(view:Part('Page')), view:Field('ClanName'), view:Field('Sought', 'Search')
  view:Tabs('Tabs', function(tab)
    self.tab = tab
    if tab == Joining then self:Search(self.found) else self:Refresh(view) end   -- somebody may have created a clan in the meantime
  end)
  view:Click('Search', function() self:Search(self.sought.Value) end)
  view:Click('More', function() self:Search('', self.pages + 1) end)
  view:Click('Create', function() ClanMgr.Instance:CreateClanRequest(self.name.Value:match('^%s*(.-)%s*$'), self.page:Get()) end)
  self:Listen(Events.MESSAGE_REFRESH_APPLY_CLAN_LIST, function(message)
    self.pages, self.hasMore = message.Body, #ClanMgr.Instance.ApplyClanList > 0
    if self.pages == 1 then view:ScrollToTop('List') end
  end)
  self:On(Events.MESSAGE_REFRESH_APPLY_CLAN_LIST, Events.MESSAGE_REFRESH_ONE_APPLY_CLAN)
  self:Listen(Events.MESSAGE_ENTER_CLAN_STATE_UPDATE, function()
    if not ClanMgr.Instance.MyClanInfo then return end
    self:Close()
    PanelMgr.CheckShow(Mox.GUI.PanelId.UNION_INFOMATION_PANEL)
  end)
end

function M:Open()
  self.pages, self.found, self.sought.Value, self.name.Value = 1, '', '', ''
  self.page:Set('', NeedApply)
  self.view:ChooseTab('Tabs', Joining)
  self:Search('')
end

-- Only the server knows which page is the last, and it may not answer a request for one more. So "More" is hidden until the next page has arrived.
function M:Search(name, page)
  self.found, self.hasMore = name, false
  self:Refresh(self.view)
  ClanMgr.Instance:OnSearchClick(name, page or 1)
end

-- A player who has clicked a field is about to type. If an attack closed the window now, his letters would act as keys.
function M:Update() self:Yields(not Engine.Keys.Typing and self.name.Value == '' and self.page:Get() == '') end

function M:Refresh(view)
  local clans = ClanMgr.Instance.ApplyClanList
  view:Show('Joining', self.tab == Joining)
  view:Show('Founding', self.tab == Founding)
  local recipe = Config.Blueprint[BannerRecipe]
  local noBanner = recipe and T('First craft a clan banner (from level %s) and set it up at home.', recipe.UnlockNum) or T'Set up a clan banner at home first'
  view:Text('Create/Note', price())
  view:Usable('Create', ClanMgr.Instance.IsUnlockClan, noBanner)
  view:Text('NoBanner', noBanner)
  view:Show('NoBanner', not ClanMgr.Instance.IsUnlockClan)
  view:Show('More', self.found == '' and self.hasMore)
  view:List('List', clans, function(row, clan)
    local asks, isFull = clan.entryMode == NeedApply, clan.curMemberCount >= clan.totalMemberCount
    local waits = asks and clan.haveApplied
    row:Plain('Name', clan.clanName)
    row:Plain('About', clan.clanIntroduce)
    row:Text('Count', clan.curMemberCount .. ' / ' .. clan.totalMemberCount)
    row:Text('Apply', isFull and T'No room' or waits and T'Applied' or asks and T'Apply' or T'Join')
    row:Usable('Apply', not isFull and not waits, isFull and T'This clan is full' or T'You\'ve applied: now it\'s up to the leader')
    row:Click('Apply', function() ClanMgr.Instance:ApplyEntryClanRequest(clan.clanId) end)
  end)
end

return M
