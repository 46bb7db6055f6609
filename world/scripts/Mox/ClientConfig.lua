-- What every script can use: the ids of events (Events), the module that sends and hears them (Messages), the
-- ids of named table rows (Ids.Raid.Home), and the player's state (Data): his hero, the place, the connection.
Events, Messages = require 'Mox/Generated/EventConstants', require 'Mox/Manager/MessageManager'
Ids, Data = require 'Mox/Generated/Ids', Mox.Engine.GameDataMgr.Instance

-- The game's tables for scripts: Config.Item[40001].Name. A missing row is nil. A cell is read when it is first needed, and kept until the next scene.
local columns = require 'Mox/Generated/Columns'
local load, index, value = JqConfig.TableLoadTable, JqConfig.TableGetIndex, JqConfig.TableGetValue
local none = {}
local caches = {}

local function newRow(name, number)
  return setmetatable({}, { __index = function(row, column)
    local place = columns[name][column]
    if not place then error("the table " .. name .. " has no column '" .. tostring(column) .. "'", 2) end
    load(name .. 'Config')
    local cell = value(place[1], place[2], number)
    rawset(row, column, cell)
    return cell
  end })
end

local function newTable(name)
  local cache = {}
  caches[name] = cache
  return setmetatable({}, { __index = function(_, id)
    local row = cache[id]
    if row == nil then
      load(name .. 'Config')
      local number = index(id)
      row = number >= 0 and newRow(name, number) or none
      cache[id] = row
    end
    if row ~= none then return row end
  end })
end

Config = setmetatable({}, { __index = function(tables, name)
  if not columns[name] then error("there is no table '" .. tostring(name) .. "'", 2) end
  local made = newTable(name)
  rawset(tables, name, made)
  return made
end })

-- Called by the client whenever a scene loads.
function ClearConfigCache()
  for _, cache in pairs(caches) do
    for id in pairs(cache) do cache[id] = nil end
  end
end
