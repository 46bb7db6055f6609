-- An announcement from the server. The client passes a list, with the game's version, a title and the text in places 2 to 4.
local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view) view:Click('Read', function() self:Close() end) end

function M:Open(data)
  local view = self.view
  view:Text('Version', T('Version %s', data[2]))
  view:Text('Window/Title', data[3])
  view:Component('Paragraph', Mox.GUI.UIRichText).text = data[4]
end

return M
