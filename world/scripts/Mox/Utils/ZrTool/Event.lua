-- The base of the scripts for a level's events:
--   return Event.Define(function(data, tool, event) … end, 'lasts')
-- The function runs when the hero enters the event's room, or when something triggers the event, after the event's delayTime. It runs as a task that ends
-- with the scene.
-- data has the event's fields. If a field refers to something in the scene, Event.Object, Event.Place and Event.Part find it.
-- After a lost connection, the level is reloaded. An event that 'lasts' is then repeated at once, so that the level is as it was before. An event that was
-- still running continues, even if it only 'leads' to others. An event with neither word has only shown something, and isn't repeated.
local Stage = require 'Mox/Manager/Stage'
local Clock, RoomMgr = Engine.Clock, Mox.Share.RoomMgr

Event = {}   -- known to all scripts
local UsualSmoothing, AtHeel = 5, Engine.Vector3.New(0.7, 0, 0.2)
local Fastest = 10   -- metres a second

-- The client writes each value on its own line without escaping special characters, so each line is parsed separately.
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

-- Brings the hero's pet closer, since it can't follow him over water or through the air. "share" says how much of the way it covers in this frame,
-- at a speed that it could run; without it, the pet is put at his side.
function Event.BringPet(share)
  local hero, pet = Event.Hero(), Data:GetPlayerPet(Data.myId)
  if not hero or not pet then return end
  local berth = hero.LocalPosition + AtHeel
  if not share then return pet:Put(berth) end
  local way = berth - pet.LocalPosition
  pet.LocalPosition = pet.LocalPosition + way * math.min(1, share, Fastest * Clock.Delta / math.max(way:Length(), 0.01))
  pet:ForceStopUnitMove()
end

-- Tells the server where the hero is. That is how the server knows which room he has entered, since there is no message about rooms.
function Event.TellServer() Mox.Engine.FightManager.StopAndReport(Event.Hero()) end

-- Once the camera has arrived, makes it follow the hero at its usual speed.
function Event.FollowAsUsual() Event.Camera():DelaySetSmoothing(UsualSmoothing) end

-- Highlights a part of the interface, if it is visible.
function Event.LightUp(path)
  local part = Engine.Scenes.Find(path)
  if part then Mox.GUI.Beckons.LightUp(part, 'Ring') end
end

-- Call this within the event's function: it waits for some seconds of game time.
function Event.Wait(seconds)
  local ends = Clock.Time + seconds
  while Clock.Time < ends do coroutine.yield() end
end

-- Call this within the event's function: the hero can't do anything while the condition holds.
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
      -- If the player leaves while the level is opening, the event and its scene may be gone before the delay ends.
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
    -- A room that can be entered any number of times changes nothing that needs repeating.
    run(event, room and room.isInfinite and {} or note(event, room))
  end

  M.OnEnter = M.DoTrigger
  return M
end

return Event
