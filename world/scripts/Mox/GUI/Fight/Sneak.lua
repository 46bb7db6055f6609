-- The sneak button, which is lit while the hero sneaks.

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Click('', function()
    if Data.myPlayerUnit then Data.myPlayerUnit:OnChangeCurSneakState() end
  end)
  self:Listen(Events.MESSAGE_SNEAK_STATE_REFRESH, function(message)
    view:Sprite('Back', message.Body and 'RoundAccent' or 'RoundButton')
    view:Color('Sign', message.Body and 'onAccent' or 'text')
  end)
end

return M
