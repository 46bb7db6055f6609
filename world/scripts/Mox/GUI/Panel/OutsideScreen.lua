-- The client's list: title, text, the choices, and a function that hears the one chosen (from 0; -1 for none). It hears exactly once.
local View = require 'Mox/GUI/Engine/View'

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view) view:Click('Cancel', function() self:Close() end) end

function M:Open(data)
  self:Closed()
  local view = self.view
  self.listener, self.choice = data[3], -1
  view:Text('Title', View.Say(data[0]))
  view:Text('Paragraph/Text', View.Say(data[1]))
  view:Repeat('Choices', data[2], function(button, text, number)
    button:Text('', View.Say(text))
    button:Click('', function() self.choice = number - 1; self:Close() end)
  end)
end

function M:Closed()
  local listener = self.listener
  self.listener = nil
  if listener then listener(self.choice) end
end

return M
