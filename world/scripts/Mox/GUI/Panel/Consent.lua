-- Asks for the player's consent before an advert shows, in the countries of GDPRConstants, until he has agreed once.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Prefs, Passed = Engine.Prefs, Mox.Constants.PlayerPrefsKeyConstants.GDPRPassed

local M = require('Mox/GUI/Engine/Window').Define()
local whenAgreed

function M.Ask(action)
  if Prefs.GetInt(Passed, 0) == 1 or not Mox.Utils.GDPRUtils.CheckEuropeCountry() then return action() end
  whenAgreed = action
  PanelMgr.CheckShow(Mox.GUI.PanelId.GDPR_PANEL)
end

local function close() PanelMgr.Close(Mox.GUI.PanelId.GDPR_PANEL) end

Messages.AddButtonMessageListener(Events.BC_GDPR_PRIVACY_NO, close)
Messages.AddButtonMessageListener(Events.BC_GDPR_PRIVACY_YES, function()
  Prefs.SetInt(Passed, 1)
  close()
  whenAgreed()
end)

function M:Build(view) self.age = view:Toggle('Age/Toggle', function() self:Refresh(view) end) end

function M:Refresh(view) view:Usable('Yes', self.age.Value, T'Confirm your age first') end

return M
