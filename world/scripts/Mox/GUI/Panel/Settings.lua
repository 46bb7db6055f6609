local English = 11   -- the language for a player whose system has one that the game lacks

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open()
  local languages, list = Mox.Manager.LanguageMgr.Instance, self.view:Component('Language', Engine.PopupList)
  languages.m_LanguagePopupList = list
  if list.Value == '' then self.view:Text('Language', languages:ConvertIntToString(English)) end
end

return M
