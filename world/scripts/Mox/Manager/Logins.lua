-- The servers that the login screen offers, and the players that this profile has used on the current one.
local Prefs = Engine.Prefs

local Here, Remembered = '127.0.0.1', 4

local M = {}

-- The servers by zone. A star before a server's name means that it is closed.
function M.Zones()
  local main = Mox.MoxMain.Instance
  local first = { name = main.accountIP == Here and T'This computer' or main.accountIP, ip = main.accountIP, port = main.accountPort }
  return { { first }, { { name = T'*Old camp', ip = '', port = 0 } } }
end

local function setting(server) return 'Players ' .. server end

-- The last used player comes first. Each line of the setting has a player's number and name. It used to be shared by all servers at one address.
function M.Players()
  local players = {}
  local lines = Prefs.GetString(setting(Mox.MoxMain.ServerName), Prefs.GetString(setting(Data.loginIP), ''))
  for id, name in lines:gmatch('(%d+) ([^\n]*)') do players[#players + 1] = { id = tonumber(id), name = name } end
  return players
end

local function remember()
  if not (Data.loginIP and Data.myProfile) then return end
  local lines = { Data.myId .. ' ' .. Data.myProfile.name:gsub('%c', ' ') }
  for _, player in ipairs(M.Players()) do
    if player.id ~= Data.myId and #lines < Remembered then lines[#lines + 1] = player.id .. ' ' .. player.name end
  end
  Prefs.SetString(setting(Mox.MoxMain.ServerName), table.concat(lines, '\n'))
  Prefs.Save()
end

Messages.AddMessageListener(Events.LOGIN_FINISH, remember)
Messages.AddMessageListener(Events.PLAYER_NAME_CHANGE, remember)

return M
