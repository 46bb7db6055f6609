-- Opens the chat, the clan and the rankings. Dots show that there is something new.
local Channels = require 'Mox/Manager/Channels'
local Furniture = require 'Mox/GUI/Hud/Furniture'
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local ClanMgr, Id = Mox.Manager.ClanMgr, Mox.GUI.PanelId

local Rankings = 1710
local Pigeons, Banner = 6, 7   -- types of furniture

local M = require('Mox/GUI/Engine/Piece').Define()

local function openClan() PanelMgr.CheckShow(ClanMgr.Instance.MyClanInfo and Id.UNION_INFOMATION_PANEL or Id.UNION_ESTABLISH_PANEL) end

-- When the player sets up his first banner, he is told what it's for.
local function noteBanner(furniture)
  local furnishing = Mox.Manager.FurnitureMgr.Instance
  if furnishing.CanUseAlliance then return end
  furnishing:InitCanAllianceData(furniture:GetItemId())
  if furnishing.CanUseAlliance and not ClanMgr.Instance.MyClanInfo then Items.Tell(T'You can create a clan under this banner') end
end

Furniture.byType[Pigeons] = function() PanelMgr.CheckShow(Id.CHAT_MAIN) end
Furniture.byType[Banner] = openClan

function M:Build(view)
  view:Click('ClanButton', openClan)
  self:Listen(Events.FIRST_CREATE_FURNITURE, function(message) noteBanner(message.Body) end)
  view:Click('RankingsButton', function() PanelMgr.CheckShow(Rankings) end)
  self:On(Channels.World.heard, Channels.Clan.heard, Events.BC_MESSAGE_CLOSE_CHAT_MAIN, Events.MESSAGE_ENTER_CLAN_STATE_UPDATE,
    Events.MESSAGE_CHAT_FURNITURE_UPDATE, Events.MESSAGE_GET_CLAN_REWARD_STATE, Events.MESSAGE_MY_CLAN_ADD_ONE_APPLY_MEMBER, Events.MESSAGE_MY_CLAN_REMOVE_ONE_APPLY_MEMBER,
    Events.MESSAGE_MY_CLAN_CLEAR_ALL_APPLY_MEMBER, Events.LOGIN_FINISH)
end

function M:Refresh(view)
  local clans = ClanMgr.Instance
  local clan = clans.MyClanInfo
  view:Show('ChatButton', Mox.Chat.ChatController.Instance.ChatOpen)
  view:Show('ChatButton/Dot', Channels.World:HasUnread() or Channels.Clan:HasUnread())
  view:Show('RankingsButton', Data.ServerKnowsAdditions)
  view:Show('ClanButton/Dot', clan and (not clans.HaveGetClanReward or #clan.ApplyMembersList > 0))
end

-- The chat window covers this corner.
function M:Update() self.view:Show('Row', not PanelMgr.IsOpen(Id.CHAT_MAIN)) end

return M
