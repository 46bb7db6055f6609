local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local View = require 'Mox/GUI/Engine/View'
local AccountManager, ShareRewardMgr = Mox.Manager.AccountManager, Mox.Manager.ShareRewardMgr
local Network, GameConfig = Mox.Facebook.FacebookMgr, Jq.ConfigGen.GameConfig

local Services = {
  { tag = 'facebook', name = T'Social network', sign = 'Person' },
  { tag = 'GP', name = T'Games service', sign = 'Star' },
}

local M = require('Mox/GUI/Engine/Window').Define()

local function boundOn(tag)
  local all = AccountManager.Instance.m_AccountDatas
  for i = 0, #all - 1 do
    if all[i].pf == tag then return all[i] end
  end
end

local function switch(tag)
  local function go() AccountManager.Instance:OnRequestSwitch(tag) end
  if #AccountManager.Instance.m_AccountDatas > 0 then return go() end
  MessageBox.Ask(T'Switch', T('This player isn\'t linked. Write down ID %s so you can come back.', Data.myId), T'Switch', go)
end

local function showService(row, service)
  local bound = boundOn(service.tag)
  row:Sprite('Sign', service.sign)
  row:Text('Name', service.name)
  row:Plain('State', bound and T('Linked to %s', bound.pfName ~= '' and bound.pfName or bound.pfID) or T'Not linked', bound and 'good' or 'dim')
  row:Show('Bind', not bound)
  row:Show('Unbind', bound)
  row:Click('Bind', function() AccountManager.Instance:OnRequestBind(service.tag) end)
  row:Click('Unbind', function() AccountManager.Instance:OnRequestUnBind(service.tag) end)
  row:Click('Switch', function() switch(service.tag) end)
end

local function reward()
  local shares, interval = ShareRewardMgr.Instance, GameConfig.ShareRewardRefreshTime
  if shares:CheckRewardTime() then return T('Reward: %s gold', GameConfig.ShareRewardGold), 'gold' end
  if interval < 0 then return T'You\'ve had your reward', 'dim' end
  local left = math.min(interval, math.ceil(shares.TimeShareRewardTs + interval - Data:GetClientSeconds()))
  return T('Next reward in %s', View.ShortTime(Mox.Utils.TimeUtils.GetTimeSymbolDesc(left))), 'dim'
end

function M:Build(view)
  view:Click('Sharing/Share', function() Network.Instance:Share() end)
  view:Click('PostPhoto', function()
    Network.Instance:SharePhoto()
    DisplayMessages.ShowMessageContent(T'Not really posted: the photo is in your profile\'s Posted folder')
  end)
  self:On(Events.BC_GAMESETTING_ACCOUNT_FACEBOOK_LOADED, Events.PLAYER_NAME_CHANGE)
end

function M:Refresh(view)
  view:Plain('Me/Name', Data.myProfile.name)
  view:Text('Me/Number', T('Player ID %s', Data.myId))
  view:Repeat('Services', Services, showService)
  view:Show('PostPhoto', Data.hardwareCameraManager and Data.hardwareCameraManager:GetCaptureScreen())
  self:Update()
end

function M:Update() self.view:Text('Reward', reward()) end

return M
