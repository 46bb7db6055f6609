-- The hero can be heard breathing when he sets off, but only after a rest. This script tells the client when he has had one.
local Routines = require 'Mox/Utils/Routines'

local RestSeconds = 4

local function watchHero()
  local before
  while true do
    Routines.Wait(RestSeconds)
    local me = Data.myPlayerUnit
    local place = me and me.PlayerObj and me.LocalPosition
    if place and place == before then Messages.SendMessage(Events.TIME_MOVE_STOP, me.Pid) end
    before = place
  end
end

Routines.InEveryPlace(watchHero)
