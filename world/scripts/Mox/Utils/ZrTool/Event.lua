-- What the script of a level's event starts from:
--   return Event.Define(function(data, tool, event) … end, 'lasts')
-- The function runs when the event's room is entered or the event is triggered, after its delayTime, as a task that ends with the scene.
-- data holds the event's fields; where they point at something, Event.Object, Event.Place and Event.Part find it.
-- After a lost line the level loads anew. An event that 'lasts' is then done again at once, or the level would not be what it was;
-- one that had not ended goes on, also when it only 'leads' to others. With neither word it just showed something.
local Stage = require 'Mox/Manager/Stage'
local Clock, RoomMgr = Engine.Clock, Mox.Share.RoomMgr

local Event = {}
local UsualSmoothing, AtHeel = 5, Engine.Vector3.New(0.7, 0, 0.2)

-- The client writes one value a line and does not escape texts, so each line is read by itself.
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
function Event.Hero() return Mox.Engine.GameDataMgr.Instance.myPlayerUnit end
function Event.Camera() return Mox.Engine.GameDataMgr.Instance.cameraManager end

-- His pet can't follow over water or through the air. It goes that share of the way to his side; without a share, all of it.
function Event.BringPet(share)
  local hero, pet = Event.Hero(), Mox.Engine.GameDataMgr.Instance:GetPlayerPet(Mox.Engine.GameDataMgr.Instance.myId)
  if not hero or not pet then return end
  pet.LocalPosition = Engine.Vector3.Lerp(pet.LocalPosition, hero.LocalPosition + AtHeel, math.min(1, share or 1))
  pet:ForceStopUnitMove()
end

-- No message tells the server of a room; it has to hear that the hero stands there.
function Event.TellServer() Mox.Engine.FightManager.StopAndReport(Event.Hero()) end

-- Once the camera has arrived, it keeps up with the hero as it does anywhere.
function Event.FollowAsUsual() Event.Camera():DelaySetSmoothing(UsualSmoothing) end

-- Within the function: seconds of game time.
function Event.Wait(seconds)
  local ends = Clock.Time + seconds
  while Clock.Time < ends do coroutine.yield() end
end

-- Within the function: the hero can do nothing while the condition holds.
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
    -- What can be entered any number of times leaves nothing behind.
    run(event, room and room.isInfinite and {} or note(event, room))
  end

  M.OnEnter = M.DoTrigger
  return M
end

return Event
