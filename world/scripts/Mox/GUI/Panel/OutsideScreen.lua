-- Stands in for the screen of an outside service. The client passes: title, text, the choices, a function for the answer (counted from 0; -1 for none), what
-- the screen is about, and the seconds after which the answer is 0 (0: never). The function is called exactly once.
local View = require 'Mox/GUI/Engine/View'

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view) view:Click('Cancel', function() self:Close() end) end

function M:Choose(choice)
  self.choice = choice
  self:Close()
end

function M:Open(data)
  self:Closed()
  local view = self.view
  self.listener, self.choice, self.seconds, self.shownFor = data[3], -1, data[5], 0
  view:Text('Title', View.Say(data[0]))
  view:Text('Paragraph/Text', View.Say(data[1]))
  view:Text('What', data[4])
  view:Show('What', data[4] ~= '')
  view:Show('Progress', self.seconds > 0)
  view:Show('Choices', #data[2] > 0)
  view:Repeat('Choices', data[2], function(button, text, number)
    button:Text('', View.Say(text))
    button:Click('', function() self:Choose(number - 1) end)
  end)
end

function M:Update()
  if not self.listener or self.seconds == 0 then return end
  self.shownFor = self.shownFor + Engine.Clock.UnscaledDelta
  self.view:Bar('Progress', self.shownFor / self.seconds)
  if self.shownFor >= self.seconds then self:Choose(0) end
end

function M:Closed()
  local listener = self.listener
  self.listener = nil
  if listener then listener(self.choice) end
end

return M
