-- The base of the scripts of the HUD's pieces: local M = Piece.Define(). Such a script may have
--   M:Build(view)    called once: for clicks, and for self:On(events…)
--   M:Refresh(view)  called when the HUD shows, and at each of those events, even while the piece has hidden itself
--   M:Update()       called in every frame while the piece shows
local View = require 'Mox/GUI/Engine/View'

local Piece = {}
Piece.__index = Piece

function Piece.Define(base)
  local class = setmetatable({}, base or Piece)
  class.__index = class
  function class.New() return setmetatable({ listeners = {} }, class) end
  return class
end

function Piece:Build() end
function Piece:Refresh() end
function Piece:IsListening() return true end

function Piece:Awake(go)
  self.view = View.New(go)
  self:Listen(Events.MESSAGE_ON_CLOSE_LOADING, function() if not go.ActiveSelf then self:Refresh(self.view) end end)
  -- Labels translate whole sentences by themselves, but not those with an inserted number or name, so the piece has to refresh.
  self:On(Events.MESSAGE_LANGUAGE_CHANGED)
  self:Build(self.view)
end

function Piece:OnShow() self:Refresh(self.view) end

-- Calls action(message) whenever the event occurs, until the piece's object is destroyed.
function Piece:Listen(event, action)
  if not event then Blame('there is no such event') end
  local function listener(message) if self:IsListening() then action(message) end end
  self.listeners[listener] = event
  Messages.AddMessageListener(event, listener)
end

function Piece:On(...)
  for i = 1, select('#', ...) do self:Listen((select(i, ...)), function() self:Refresh(self.view) end) end
end

function Piece:OnDestroy()
  for listener, event in pairs(self.listeners) do Messages.RemoveMessageListener(event, listener) end
end

return Piece
