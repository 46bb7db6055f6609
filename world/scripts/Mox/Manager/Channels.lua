-- The two chat channels, and how far the player has read in each. That is stored in his profile, separately for each account.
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

-- Whether this player has muted the line's sender. It is stored in his profile.
local function hushKey(line) return Data.myId .. '_hushed_' .. line.ID end
function M.IsHushed(line) return Prefs.GetInt(hushKey(line), 0) == 1 end
function M.Hush(line, isHushed) Prefs.SetInt(hushKey(line), isHushed and 1 or 0) end

-- If the hero is alone in the wild, chat messages go by pigeon.
local function isFarFromAll()
  local raid = Data.CurrentRaidId
  return raid ~= Ids.Raid.Home and raid ~= Ids.Raid.World and not Data.IsInPvpRaid
end

function M.CanRead() return not isFarFromAll() or FurnitureMgr.Instance:JudgeShowChatMain() end
function M.CanWrite() return not isFarFromAll() or FurnitureMgr.Instance:JudgeCanSendMessage() end

function Channel:HasUnread()
  local newest = self:Newest()
  return M.CanRead() and newest ~= nil and not M.IsOwn(newest) and not M.IsHushed(newest)
    and tostring(newest.time) ~= Prefs.GetString(readKey(self), '')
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
