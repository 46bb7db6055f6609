-- Reminds the player of the things he left where he died. If there are several such places, it names the one where they will be lost first.
local LostThings = require 'Mox/Manager/LostThings'
local View = require 'Mox/GUI/Engine/View'
local SafeUntil = LostThings.SafeUntil

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  self:Listen(Events.MESSAGE_PICK_BODY_COUNT_DOWN, function(message)
    if not SafeUntil(self.raid) or SafeUntil(message.Body) < SafeUntil(self.raid) then self.raid = message.Body end
    self:Refresh(view)
  end)
  self:Listen(Events.MESSAGE_PICK_BODY_DELETE, function(message)
    if message.Body == self.raid then self.raid = nil end
    self:Refresh(view)
  end)
end

function M:Refresh(view)
  -- After a death, the player first sees his hero fall, and then reads about his things in the death panel.
  local hero = Data.myPlayerUnit
  view:Show('', SafeUntil(self.raid) and not (hero and hero.IsDead))
  if SafeUntil(self.raid) then
    view:Text('Text', T('%s: your things are safe for %s', View.Say(Config.Raid[self.raid].Name), LostThings.TimeLeft(self.raid)))
  end
end

return M
