-- Lets the player choose his name. The window stays open until the server has accepted it, so that he can correct a refused one.
local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'
local HeroMgr, GameConfig = Mox.Manager.HeroMgr, Jq.ConfigGen.GameConfig

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  self.field = view:Field('Name', 'Rename')
  view:Click('Rename', function()
    local name = self.field.Value
    if not HeroMgr.Instance:CheckNameLengthLegal(name) then return end
    if not Mox.Utils.LuaUtils.IsUserNameValid(name) then return DisplayMessages.ShowMessageContent(T'This name is too short') end
    HeroMgr.Instance:SendChangeNameMessage(name)
  end)
  self:Listen(Events.PLAYER_NAME_CHANGE, function() self:Close() end)
end

function M:Open()
  local price = T('%s gold', GameConfig.ChangeNameDiamond)
  self.view:Text('Price', Data.canChangeNameFree and T('Free this time, then %s.', price) or T('A new name costs %s.', price))
  self.field.Value, self.field.IsSelected = '', true
end

function M:Update() self:Yields(self.field.Value == '') end

return M
