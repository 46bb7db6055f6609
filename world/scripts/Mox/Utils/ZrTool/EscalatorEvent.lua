-- Begins or ends a ride. The event's child, if it has one, is the plate: it keeps under the hero, and then goes back.
local Event = require 'Mox/Utils/ZrTool/Event'

local Vector3, Clock = Engine.Vector3, Engine.Clock
local Grip, Rest = 8, 2

local function rides() return Event.Hero() and Event.Hero().PlayerObj.Parent.Name == 'Escalator' end

return Event.Define(function(data, tool, event)
  local rode = rides()
  tool:Escalator(data.start, data.v)
  if rode or not data.start then return end
  local plate = event.transform.ChildCount > 0 and event.transform:GetChild(0)
  local berth = plate and plate.Position
  Event.HoldHero(function()
    if not rides() then return false end
    if plate then plate.Position = Vector3.Lerp(plate.Position, Event.Hero().LocalPosition + data.v / Grip, math.min(1, Grip * Clock.Delta)) end
    Event.BringPet(Grip * Clock.Delta)
    return true
  end)
  if not plate then return end
  Event.Wait(Rest)
  local from, began = plate.Position, Clock.Time
  local seconds = Vector3.Distance(from, berth) / data.v:Length()
  while Clock.Time < began + seconds do
    plate.Position = Vector3.Lerp(from, berth, (Clock.Time - began) / seconds)
    coroutine.yield()
  end
  plate.Position = berth
end)
