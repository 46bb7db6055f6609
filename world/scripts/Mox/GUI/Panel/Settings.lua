local M = require('Mox/GUI/Engine/Window').Define()

function M:Open() Mox.Manager.LanguageMgr.Instance.m_LanguagePopupList = self.view:Component('Language', Engine.PopupList) end

return M
