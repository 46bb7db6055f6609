-- The names over the cities of the map.
local View = require 'Mox/GUI/Engine/View'
local Follower = require 'Mox/GUI/Hud/Follower'
local WorldMapMgr = Mox.Manager.WorldMapMgr

local HomeOf = '1009018'
local Farthest = 3   -- how far a name may move from its place, in heights of its plate; if there's no room, it hides

local M = {}
local plates = {}   -- city name → plate
local isMarching    -- whether the player is on his way, and so in no city
local goal          -- the raid to which the guide sends him

function M.CityOf(raidId)
  for _, plate in pairs(plates) do
    if plate.city.raidId == raidId then return plate.city end
  end
end

function M.NameOf(city)
  local neighbour = WorldMapMgr.Instance:GetNeighborName(city.raidId)
  return neighbour ~= '' and View.Say(HomeOf, neighbour) or View.Say(Config.Raid[city.raidId].Name)
end

local function show(plate)
  local view = plate.view
  if not view then return end
  local isHere = not isMarching and WorldMapMgr.Instance:GetCurrentCityName() == plate.city.Name
  view:Show('Row/Here', isHere)
  view:Show('Row/Goal', plate.city.raidId == goal)
  view:Text('Row/Name', M.NameOf(plate.city))
  -- The player will be looking for his goal and for the things he lost, so the names of those places never hide.
  view.go:GetComponent(typeof(Mox.GUI.HUD.WorldLabel)).farthest = (plate.city.raidId == goal or plate.alarm) and 0 or Farthest
  view:Text('Row/Note', plate.note or '')
  view:Text('Row/Alarm', plate.alarm or '')
  view:Show('Row/Alarm', plate.alarm)
end

function M.Add(name)
  local city = WorldMapMgr.Instance:GetWorldCity(name)
  if not city or plates[name] then return end
  local plate = { city = city }
  plates[name] = plate
  plate.follower = Follower.New('CityPlate', city.cityTransform, function(view)
    plate.view = view
    show(plate)
  end)
end

function M.Remove(name)
  if plates[name] then plates[name].follower:Destroy() end
  plates[name] = nil
end

function M.Refresh(name)
  if plates[name] then show(plates[name]) end
end

function M.SetMarching(marching)
  if isMarching == marching then return end
  isMarching = marching
  for _, plate in pairs(plates) do show(plate) end
end

function M.SetGoal(raid)
  if goal == raid then return end
  goal = raid
  for _, plate in pairs(plates) do show(plate) end
end

local function write(name, field, text)
  local plate = plates[name]
  if not plate or plate[field] == text then return end
  plate[field] = text
  show(plate)
end

-- Writes something that changes every second, such as a countdown, under a city's name; nil for nothing. An alarm is shown separately, beside it.
function M.Note(name, text) write(name, 'note', text) end
function M.Alarm(name, text) write(name, 'alarm', text) end

return M
