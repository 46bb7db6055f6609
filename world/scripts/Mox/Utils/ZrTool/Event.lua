-- The base of the scripts for a level's events:
--   return Event.Define(function(data, tool, event) … end, 'lasts')
-- The function runs when the hero enters the event's room or something triggers the event, after its delayTime. It runs as a task, which ends with
-- the scene.
-- data has the event's fields. For a field that refers to something in the scene, Event.Object, Event.Place and Event.Part find that.
-- After a lost connection the level is loaded anew. An event that 'lasts' is then repeated at once, so that the level is as it was before.
-- An event that was still running goes on, also if it only 'leads' to others. Without either word the event has only shown something, and isn't
-- repeated.
local Stage = require 'Mox/Manager/Stage'
local Clock, RoomMgr = Engine.Clock, Mox.Share.RoomMgr

Event = {}   -- known to all scripts
local UsualSmoothing, AtHeel = 5, Engine.Vector3.New(0.7, 0, 0.2)

-- The client writes each value on a line of its own and doesn't mask special characters, so each line is read by itself.
local function value(text)
  if text == 'true' or text == 'false' then return text == 'true' end
  if text:sub(1, 1) ~= '{' then return text:match('^"(.*)"$') or tonumber(text) end
  local fields = {}
  for name, number in text:gmatch('"(%w+)":([^,}]+)') do fields[name] = tonumber(number) end
  return fields.z and not fields.w and Engine.Vector3.New(fields.x, fields.y, fields.z) or fields
end

function Event.Read(event)
  local data, list = {}, nil
  for depth, line in event.luaData:gmatch('(\t*)([^\n]-),?\n') do
    local name, text = line:match('^"([%w_]+)":(.*)$')
    if #depth == 3 and list then list[#list + 1] = value(line)
    elseif #depth == 2 and text == '[' then list = {}; data[name] = list
    elseif #depth == 2 and name then data[name] = value(text) end
  end
  return data
end

function Event.Object(path) return path and Engine.Scenes.Find(path, true) or error('the event points at nothing', 2) end
function Event.Place(path) return Event.Object(path).transform end
function Event.Part(path, class) return Event.Object(path):GetComponent(typeof(class)) end
function Event.Tool() return RoomMgr.Instance.uxtool end
function Event.Hero() return Data.myPlayerUnit end
function Event.Camera() return Data.cameraManager end

-- Brings the hero's pet nearer, since it can't follow him over water or through the air: by that share of the way, or all the way to his side.
function Event.BringPet(share)
  local hero, pet = Event.Hero(), Data:GetPlayerPet(Data.myId)
  if not hero or not pet then return end
  pet.LocalPosition = Engine.Vector3.Lerp(pet.LocalPosition, hero.LocalPosition + AtHeel, math.min(1, share or 1))
  pet:ForceStopUnitMove()
end

-- Tells the server where the hero is. The server gets no message about rooms, so only in this way does it know which one he has entered.
function Event.TellServer() Mox.Engine.FightManager.StopAndReport(Event.Hero()) end

-- Makes the camera follow the hero at its usual pace, as soon as it has arrived.
function Event.FollowAsUsual() Event.Camera():DelaySetSmoothing(UsualSmoothing) end

-- Lights up a part of the interface, if it shows.
function Event.LightUp(path)
  local part = Engine.Scenes.Find(path)
  if part then Mox.GUI.Beckons.LightUp(part, 'Ring') end
end

-- To be called within the event's function: waits for some seconds of game time.
function Event.Wait(seconds)
  local ends = Clock.Time + seconds
  while Clock.Time < ends do coroutine.yield() end
end

-- To be called within the event's function: the hero can do nothing while the condition holds.
function Event.HoldHero(condition)
  while condition() do
    if Event.Hero() then Event.Hero().State:StopAllAction(0.1) end
    coroutine.yield()
  end
end

local function roomOf(place)
  return place and (place.gameObject:GetComponent(typeof(Mox.Share.SceneRoom)) or roomOf(place.Parent))
end

function Event.Define(act, how)
  local M = {}

  local function run(event, deed, atOnce)
    local data, place = Event.Read(event), event.gameObject.Path
    Stage.Run(function()
      if not atOnce then Event.Wait(data.delayTime or data.DelayTime or 0) end
      -- Who leaves while the level is still opening may have gone, and the event with its scene, before the delay ends.
      if not Engine.Life.Alive(event) then return end
      local ok, fault = xpcall(act, debug.traceback, data, Event.Tool(), event)
      deed.isOver = true
      if not ok then LogError("the event '" .. place .. "' failed: " .. fault) end
    end)
  end

  local function note(event, room)
    local deed, place, entries = {}, event.gameObject.Path, room and room.triggerCount
    function deed.Redo(isShown)
      local again = Engine.Scenes.Find(place, true)
      if not again then return end
      if entries then roomOf(again.transform).triggerCount = entries end
      if isShown and how and not deed.isOver or not isShown and how == 'lasts' and deed.isOver then
        run(again:GetComponent(typeof(Mox.Share.SceneEvent)), deed, deed.isOver)
      end
    end
    Stage.Note(deed)
    return deed
  end

  function M.DoTrigger(event)
    local room = roomOf(event.transform)
    if Stage.isRedoing or not event.enable or room and not room.enable then return end
    -- A room that can be entered any number of times changes nothing that would have to be repeated.
    run(event, room and room.isInfinite and {} or note(event, room))
  end

  M.OnEnter = M.DoTrigger
  return M
end

return Event
