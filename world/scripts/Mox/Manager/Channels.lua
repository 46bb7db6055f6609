-- The two chat channels, and how far the player has read in each. That is stored with his profile, separately for each account.
local ChatController, Prefs = Mox.Chat.ChatController, Engine.Prefs
local FurnitureMgr = Mox.Manager.FurnitureMgr

local Channel = {}
Channel.__index = Channel

function Channel:Lines() return ChatController.Instance[self.list] end

function Channel:Newest()
  local lines = self:Lines()
  return #lines > 0 and lines[#lines - 1] or nil
end

function Channel:Say(text) ChatController.Instance:SendCountryMessage(text, self.type) end

local function readKey(channel) return Data.myId .. '_chat_read_' .. channel.name end

local M = {
  setmetatable({ name = 'World', type = 0, list = 'All_Country_ChatData',
    heard = Events.MESSAGE_RECEIVE_NEW_MESSAGE, translated = Events.MESSAGE_RECEIVE_TRANSLATE }, Channel),
  setmetatable({ name = 'Clan', type = 1, list = 'All_Aliance_ChatData',
    heard = Events.MESSAGE_RECEIVE_NEW_CLAN_MESSAGE, translated = Events.MESSAGE_RECEIVE_CLAN_TRANSLATE }, Channel),
}
M.World, M.Clan = M[1], M[2]

function M.IsOwn(line) return line.ID == tostring(Data.myId) end

-- Away from home and map, chat lines are sent by pigeon.
local function isInTheWild()
  local raid = Data.CurrentRaidId
  return raid ~= Ids.Raid.Home and raid ~= Ids.Raid.World and not Mox.Manager.WorldMapMgr.Instance:IsInNeighborHome()
end

function M.CanRead() return not isInTheWild() or FurnitureMgr.Instance:JudgeShowChatMain() end
function M.CanWriteAnywhere() return FurnitureMgr.Instance:JudgeCanSendMessage() end
function M.CanWrite() return not isInTheWild() or M.CanWriteAnywhere() end

-- What the player has to do before he can write in the wild.
function M.WayToWrite()
  return FurnitureMgr.Instance:JudgeShowChatMain() and T'To write from out here, turn your pigeons into a dovecote: press B at home, click them, and upgrade.'
    or T'To chat here, make a pigeon perch (K) and upgrade it at home to a dovecote.'
end

function Channel:HasUnread()
  local newest = self:Newest()
  return M.CanRead() and newest ~= nil and not M.IsOwn(newest) and tostring(newest.time) ~= Prefs.GetString(readKey(self), '')
end

function Channel:MarkRead()
  local newest = self:Newest()
  if newest then Prefs.SetString(readKey(self), tostring(newest.time)) end
end

-- After every log-in the server sends the whole history again, so the old lines are removed.
Messages.AddMessageListener(Events.LOGIN_FINISH, function()
  for _, channel in ipairs(M) do channel:Lines():Clear() end
end)

return M
