local Messages = require 'Mox/GUI/Message/DisplayMessageMgr'
local Clock = Engine.Clock
local Seconds = 2.2

local Piece = require 'Mox/GUI/Engine/Piece'
local M = Piece.Define()

function M:Build(view)
  self.ends = 0
  Messages.Aside = function(text)
    self.ends = Clock.RealNow + Seconds
    view:Text('Text', text)
    view:Show('', true)
    Mox.Utils.GuiUtils.PlayTweenForward(view:Component('', Engine.TweenAlpha), true)
  end
end

-- After a log-out, the next message may arrive before the new HUD exists. It mustn't go to this destroyed piece.
function M:OnDestroy()
  Messages.Aside = nil
  Piece.OnDestroy(self)
end

function M:Refresh(view) view:Show('', Clock.RealNow < self.ends) end
function M:Update() self:Refresh(self.view) end

return M
