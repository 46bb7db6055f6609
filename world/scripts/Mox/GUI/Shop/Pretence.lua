-- The windows of the pretend store and the pretend advert. The client passes a text, and a function that hears once how it ended.
local AdvertSeconds = 5

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  self.isAdvert = view:Has('Progress')
  if self.isAdvert then return end
  for _, button in ipairs { 'Pay', 'Cancel', 'Fail' } do view:Click(button, function() self:End(button:lower()) end) end
end

function M:Open(data)
  self:Answer('cancel')
  self.listener, self.watched = data[1], 0
  if not self.isAdvert then self.view:Text('What', data[0]) end
end

function M:Answer(answer)
  local listener = self.listener
  self.listener = nil
  if listener then listener(answer) end
end

function M:End(answer)
  self:Answer(answer)
  self:Close()
end

function M:Closed() self:Answer('cancel') end

function M:Update()
  if not (self.isAdvert and self.listener) then return end
  self.watched = self.watched + Engine.Clock.UnscaledDelta
  self.view:Bar('Progress', self.watched / AdvertSeconds)
  if self.watched >= AdvertSeconds then self:End('watched') end
end

return M
