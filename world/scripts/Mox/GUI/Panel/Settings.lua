local English = 11   -- used if the game lacks the system's language

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open()
  local languages, list = Mox.Manager.LanguageMgr.Instance, self.view:Component('Language', Engine.PopupList)
  languages.m_LanguagePopupList = list
  if list.Value == '' then self.view:Text('Language', languages:ConvertIntToString(English)) end
end

return M
