-- Things and places that players name in the chat. "[Axe]" is sent as "<item=2001>", so that each reader sees it in his own language. Homes bear
-- their owners' numbers and names, as in "<home=7 Ann>", since the same home stands at another place of each player's map.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local View = require 'Mox/GUI/Engine/View'

local HomeOf = '1009018'

local M = {}
local tables = { item = 'Item', raid = 'Raid' }
local written = {}   -- what is sent for each name, such as "[Axe]"

local function named(kind, id, owner)
  if kind == 'home' then return '[' .. View.Say(HomeOf, owner) .. ']' end
  local row = tables[kind] and Config[tables[kind]][tonumber(id)]
  return row and '[' .. View.Say(row.Name) .. ']'
end

function M.CanTell() return Mox.Chat.ChatController.Instance.ChatOpen and require('Mox/Manager/Channels').CanWrite() end

-- Opens the chat with that name in the line. Only homes have an owner.
function M.Tell(kind, id, owner)
  owner = owner and owner:gsub('[%[%]<>]', '')
  local name = named(kind, id, owner)
  written[name] = owner and ('<%s=%d %s>'):format(kind, id, owner) or ('<%s=%d>'):format(kind, id)
  PanelMgr.CheckShow(Mox.GUI.PanelId.CHAT_MAIN, name)
end

function M.Sent(text) return (text:gsub('%b[]', written)) end
function M.Read(text) return (text:gsub('<(%a+)=(%d+) ?([^<>]*)>', named)) end

return M
