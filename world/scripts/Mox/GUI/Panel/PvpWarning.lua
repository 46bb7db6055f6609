-- Warns the player before his first journey to a place where players fight each other. The client passes the city and the means of travel.
local Plates = require 'Mox/GUI/Hud/CityPlates'
local WorldMapMgr = Mox.Manager.WorldMapMgr

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  view:Click('No', function() self:Close() end)
  view:Click('Yes', function()
    self:Close()
    WorldMapMgr.Instance:BeginGoToRaid(self.city, self.pace)   -- the client warns only once, so this time the journey begins
  end)
end

function M:Open(data)
  self.city, self.pace = data[0], data[1]
  Engine.Sight.NoteCome(self.view:Find('Yes'))
  local city = WorldMapMgr.Instance:GetWorldCity(self.city)
  self.view:Plain('Text', T('You may meet other survivors at %s. Not all of them will be friendly.', Plates.NameOf(city)))
end

return M
