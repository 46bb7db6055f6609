-- Names over the cities of the map.
local View = require 'Mox/GUI/Engine/View'
local Follower = require 'Mox/GUI/Hud/Follower'
local WorldMapMgr = Mox.Manager.WorldMapMgr

local Margin = 34       -- on both sides of the name together
local NoteHeight = 30   -- the pin makes room for a note

local M = {}
local plates = {}   -- city name → plate
local isMarching    -- then the player stands in no city

function M.CityOf(raidId)
  for _, plate in pairs(plates) do
    if plate.city.raidId == raidId then return plate.city end
  end
end

function M.NameOf(city)
  local neighbour = WorldMapMgr.Instance:GetNeighborName(city.raidId)
  return neighbour ~= '' and neighbour .. "'s home" or View.Say(Config.Raid[city.raidId].Name)
end

local function show(plate)
  local view = plate.view
  if not view then return end
  view:Text('Name', M.NameOf(plate.city))
  view:Component('Back', Engine.Sprite).Width = view:Component('Name', Engine.Label).Width + Margin
  view:Text('Note', plate.note or '')
  view:Show('NoteBack', plate.note ~= nil)
  view:Component('NoteBack', Engine.Sprite).Width = view:Component('Note', Engine.Label).Width + Margin
  view:Show('Here', not isMarching and WorldMapMgr.Instance:GetCurrentCityName() == plate.city.Name)
  local pin = plate.pinPlace
  view:Find('Here').transform.localPosition = Engine.Vector3.New(pin.x, pin.y + (plate.note and NoteHeight or 0), 0)
end

function M.Add(name)
  local city = WorldMapMgr.Instance:GetWorldCity(name)
  if not city or plates[name] then return end
  local plate = { city = city }
  plates[name] = plate
  plate.follower = Follower.New('CityPlate', city.cityTransform, function(view)
    plate.view = view
    plate.pinPlace = view:Find('Here').transform.localPosition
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

-- A countdown, or whatever else changes each second; nil for nothing.
function M.Note(name, text)
  local plate = plates[name]
  if not plate or plate.note == text then return end
  plate.note = text
  show(plate)
end

return M
