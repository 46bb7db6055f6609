-- The lists of servers, players and jobs. The window is opened with a function, which it calls with the player number to use: 0 for a new player.
local Logins = require 'Mox/Manager/Logins'
local GUI = Mox.GUI

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  -- Filled only once, since each job remembers the place where it is first shown.
  self.jobs = {}
  view:Repeat('Jobs', Mox.Utils.LuaUtils.FetchJobConfigIDs(), function(place, id, number)
    self.jobs[number] = place:Component('Job', GUI.LoginJob)
    self.jobs[number]:Init(Jq.ConfigGen.JobConfig.GetConfig(id))
    place:Click('Job', function() self:Choose { player = 0, job = id } end)
  end)
  view:Click('Play', function()
    Data.loginIP, Data.loginPort = self.item.ip, self.item.port
    self:Close()
    self.play(self.player)
  end)
end

function M:Open(data)
  self.play, self.zones, self.zone, self.server = data.play, Logins.Zones(), 1, 1
  self.player, self.job = Data.LoginUid, self.jobs[1].jobId
end

function M:Choose(choices)
  for name, choice in pairs(choices) do self[name] = choice end
  self:Refresh(self.view)
end

function M:Refresh(view)
  view:Repeat('Zones', self.zones, function(row, _, number)
    local item = row:Component('', GUI.LoginSection)
    item:Init(number)
    item:Select(number == self.zone)
    row:Click('', function() self:Choose { zone = item.sectionID, server = 1 } end)
  end)
  view:Repeat('Servers', self.zones[self.zone], function(row, server, number)
    local item = row:Component('', GUI.LoginServer)
    item:Init(server.name, server.ip, server.port)
    item:Select(number == self.server)
    if number == self.server then self.item = item end
    row:Click('', function() self:Choose { server = number } end)
  end)
  local players, isChosen = self.item.IsOutOfVersion and {} or Logins.Players(), self.player == 0
  view:Repeat('Players', players, function(row, player)
    local item = row:Component('', GUI.LoginRole)
    item:Init(player.name, player.id)
    item:Select(player.id == self.player)
    isChosen = isChosen or player.id == self.player
    row:Text('Number', T('ID %s', player.id))
    row:Click('', function() self:Choose { player = item.id } end)
  end)
  for _, job in ipairs(self.jobs) do job:Select(self.player == 0 and job.jobId == self.job) end
  view:Show('Nobody', #players == 0)
  view:Text('Hint', self.item.IsOutOfVersion and '* ' .. T'This server is closed.' or ' ')   -- a closed server's name begins with a star
  view:Usable('Play', isChosen and not self.item.IsOutOfVersion, self.item.IsOutOfVersion and T'This server is closed.' or T'Choose a player first')
end

return M
