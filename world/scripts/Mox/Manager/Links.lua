-- Links to things and places in the chat. "[Axe]" is sent as "<item=2001>", so that each reader sees it in his own language. Homes include their owner's
-- number and name, as in "<home=7 Ann>", since the same home is in a different place on each player's map.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local View = require 'Mox/GUI/Engine/View'
local WorldMapMgr = Mox.Manager.WorldMapMgr

local HomeOf = '1009018'
local LongestId = 9

local M = {}
local tables = { item = 'Item', raid = 'Raid' }
local written = {}   -- what to send for each name, such as "[Axe]"

local function named(kind, id, owner)
  if #tostring(id) > LongestId then return end   -- players can type anything
  if kind == 'home' then return '[' .. View.Say(HomeOf, owner) .. ']' end
  local row = tables[kind] and Config[tables[kind]][tonumber(id)]
  return row and '[' .. View.Say(row.Name) .. ']'
end

function M.CanTell() return Mox.Chat.ChatController.Instance.ChatOpen and require('Mox/Manager/Channels').CanWrite() end

-- The name that appears in the player's text for a thing or a place, such as "[Axe]". Only homes have an owner.
function M.Name(kind, id, owner)
  owner = owner and owner:gsub('[%[%]<>]', '')
  local name = named(kind, id, owner)
  written[name] = owner and ('<%s=%d %s>'):format(kind, id, owner) or ('<%s=%d>'):format(kind, id)
  return name
end

function M.Place(raid)
  local owner = WorldMapMgr.Instance:GetOwnerOfHome(raid)
  if owner == 0 then return M.Name('raid', raid) end
  return M.Name('home', owner, owner == Data.myId and Data.myProfile.name or WorldMapMgr.Instance:GetNeighborName(raid))
end

-- The place where the hero is; on the map, the place he opened it from.
function M.Here()
  local raid = Data.CurrentRaidId
  if raid == Ids.Raid.World then raid = Data.LastRaidId end
  return M.Place(raid ~= 0 and raid or Ids.Raid.Home)
end

-- Opens the chat and inserts that name.
function M.Tell(name) PanelMgr.CheckShow(Mox.GUI.PanelId.CHAT_MAIN, name) end

function M.Sent(text) return (text:gsub('%b[]', written)) end

-- The text with plain names, without brackets.
function M.Read(text)
  return (text:gsub('<(%a+)=(%d+) ?([^<>]*)>', function(...)
    local name = named(...)
    return name and name:sub(2, -2)
  end))
end

return M
