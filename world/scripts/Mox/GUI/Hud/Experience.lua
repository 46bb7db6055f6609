-- Shows "+12" over the body or the tree that gave the hero experience; for a quest, over the hero himself.
local Follower = require 'Mox/GUI/Hud/Follower'
local Routines = require 'Mox/Utils/Routines'

local Seconds = 1.4

local M = require('Mox/GUI/Engine/Piece').Define()

local function rise(amount)
  local hero = Data.myPlayerUnit
  local giver = Mox.Game.Yields.Instance:Next() or hero and hero.CanUseRes and hero.PlayerObj
  if not giver then return end
  local number = Follower.New('ExperienceNumber', giver, function(view) view:Text('Amount', '+' .. amount) end)
  Routines.Start(function()
    Routines.Wait(Seconds)
    number:Destroy()
  end)
end

function M:Build() self:Listen(Events.PLAYER_EXP_CHANGE, function(message) rise(message.Body) end) end

return M
