-- The player's clan: its members and its reward. The president also sees who wants to join, and can change the clan's page.
local ClanPage = require 'Mox/GUI/Panel/ClanPage'
local Items = require 'Mox/GUI/Items'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local View = require 'Mox/GUI/Engine/View'
local ClanMgr, Plain = Mox.Manager.ClanMgr, Engine.Label.Plain

local Members, Requests, Settings = 1, 2, 3
local ClanChannel = 2

local M = require('Mox/GUI/Engine/Window').Define()

local function askToLeave()
  local clans = ClanMgr.Instance
  local after = #clans.MyClanInfo.ClanMembersList == 1 and ' ' .. T'It will be disbanded.' or clans:IsMyselfPresident() and ' ' .. T'The most senior member takes over.' or ''
  MessageBox.Ask(T'Leave the clan', T('Leave %s?', Plain(clans.MyClanInfo.clanName)) .. after, T'Leave', function() clans:QuitClanRequest() end)
end

function M:Build(view)
  local clans = ClanMgr.Instance
  self.tab, self.page = Members, ClanPage.New(view:Part('Page'))
  view:Tabs('Tabs', function(tab) self.tab = tab; self:Refresh(view) end, 'People')
  view:Repeat('Gifts', Items.Parse(Jq.ConfigGen.GameConfig.ClanDayGift), function(slot, gift) slot:Slot('', gift) end)
  view:Click('Take', function() clans:GetClanRewardRequest() end)
  view:Click('Save', function() clans:OnModifyBtnClick(self.page:Get()) end)
  view:ClickForAll('ApproveAll', 'People', function() clans:ApprovalAllEntryClanRequest() end)
  view:ClickForAll('RefuseAll', 'People', function() clans:RefuseAllClanApplyRequest() end)
  view:Click('Leave', askToLeave)
  view:Click('Dismiss', function()
    MessageBox.Ask(T'Disband the clan', T('%s will be gone for everyone.', Plain(clans.MyClanInfo.clanName)), T'Disband', function() clans:DismissClanRequest() end)
  end)
  view:Click('Talk', function()
    self:Close()
    PanelMgr.CheckShow(Mox.GUI.PanelId.CHAT_MAIN, ClanChannel)
  end)
  self:Listen(Events.MESSAGE_CLAN_REWARD_NEXT_GET_COUNT_DOWN, function(message)
    view:Text('Countdown', message.Body ~= '' and T('Next one in %s', View.ShortTime(message.Body)) or '')
  end)
  self:On(Events.MESSAGE_ENTER_CLAN_STATE_UPDATE, Events.MESSAGE_MY_CLAN_INFORMATION_UPDATE, Events.MESSAGE_GET_CLAN_REWARD_STATE,
    Events.MESSAGE_MY_CLAN_ADD_ONE_MEMBER, Events.MESSAGE_MY_CLAN_REMOVE_ONE_MEMBER, Events.MESSAGE_MY_CLAN_ADD_ONE_APPLY_MEMBER,
    Events.MESSAGE_MY_CLAN_REMOVE_ONE_APPLY_MEMBER, Events.MESSAGE_MY_CLAN_CLEAR_ALL_APPLY_MEMBER)
end

function M:Open()
  local clan = ClanMgr.Instance.MyClanInfo
  self.view:Text('Countdown', '')
  if not clan then return end
  self.page:Set(clan.clanIntroduce, clan.entryMode)
  self.view:ChooseTab('Tabs', #clan.ApplyMembersList > 0 and Requests or Members)
end

local function showPerson(row, person, isApplicant)
  local clans = ClanMgr.Instance
  local presides = person.clanJob == Mox.Clan.ClanJob.President
  row:Sprite('Rank', presides and 'Star' or 'Person')
  row:Color('Rank', presides and 'gold' or 'dim')
  row:Plain('Name', person.name)
  row:Text('Level', T(presides and T'Leader, level %s' or T'Level %s', person.level))
  row:Show('Approve', isApplicant)
  row:Show('Refuse', isApplicant)
  row:Show('Kick', clans:IsMyselfPresident() and not isApplicant and not presides)
  row:Click('Approve', function() clans:ApprovalEntryClanRequest(person.applyId) end)
  row:Click('Refuse', function() clans:RefuseClanApplyRequest(person.applyId) end)
  row:Click('Kick', function()
    MessageBox.Ask(T'Remove a member', T('Remove %s from the clan?', Plain(person.name)), T'Remove', function() clans:KickClanMemberRequest(person.uid) end)
  end)
end

function M:Refresh(view)
  local clans = ClanMgr.Instance
  local clan, presides = clans.MyClanInfo, clans:IsMyselfPresident()
  if not clan then return self:Go() end
  local tab, waiting = presides and self.tab or Members, #clan.ApplyMembersList
  view:Plain('Title', clan.clanName)
  view:Plain('About', clan.clanIntroduce)
  view:Text('Take', clans.HaveGetClanReward and T'Claimed' or T'Take')
  view:Usable('Take', not clans.HaveGetClanReward, T'You\'ve had today\'s reward')
  view:Show('Tabs', presides)
  view:Text('Tabs/Requests', waiting > 0 and T('Requests (%s)', waiting) or T'Requests')
  view:Show('People', tab ~= Settings)
  view:Show('Editing', tab == Settings)
  self:Yields(tab ~= Settings)
  view:List('People', tab == Requests and clan.ApplyMembersList or clan.ClanMembersList, function(row, person) showPerson(row, person, tab == Requests) end)
  view:Text('Deeds/Count', T('%s of %s members. %s.', clan.curMemberCount, clan.totalMemberCount,
    clan.entryMode == Mox.Clan.ClanEntryMode.NeedApply and T'New ones have to apply' or T'Open to all'))
  view:Show('ApproveAll', tab == Requests and waiting > 0)
  view:Show('RefuseAll', tab == Requests and waiting > 0)
  view:Show('Dismiss', tab == Settings)
  view:Show('Leave', tab == Members)
  view:Show('Deeds/Talk', tab == Members)
end

return M
