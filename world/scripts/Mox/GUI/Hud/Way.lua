-- How the player gets to the place of a goal or a quest. A click on either always
-- does something: on the map it selects the place, elsewhere it says what to do.
local Items = require 'Mox/GUI/Items'
local Plates = require 'Mox/GUI/Hud/CityPlates'
local Theme = require 'Mox/GUI/Engine/Theme'

local M = {}

local function isOnMap() return Mox.Utils.RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) end

-- Describes the way in words, from where the hero is now.
function M.To(raid)
  local name = Plates.NameOf { raidId = raid }
  if isOnMap() then return T('Choose %s on the map and enter it.', name) end
  return T('Press %s for the map and choose %s.', Theme.Paint('heading', 'M'), name)
end

-- Selects the place on the map. False if there is no map, or no such place on it.
function M.Choose(raid)
  local city = isOnMap() and Plates.CityOf(raid)
  if not city then return false end
  require('Mox/GUI/Hud/CityCard').Choose(city.Name, Mox.Manager.WorldMapMgr.Instance.IsMarching and 'OnlySeeDetail')
  return true
end

function M.Answer(raid, words)
  if not M.Choose(raid) then Items.Tell(words) end
end

return M
