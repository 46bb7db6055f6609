-- Asked before the first march to a place where players fight. The client passes the city and the pace.
local View = require 'Mox/GUI/Engine/View'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Plates = require 'Mox/GUI/Hud/CityPlates'
local WorldMapMgr, Id = Mox.Manager.WorldMapMgr, Mox.GUI.PanelId

local M = {}
function M.New() return M end   -- there is one such panel

local view, city, pace

function M:Awake(go)
  view = View.New(go)
  view:Click('Window/No', function() PanelMgr.Close(Id.PVP_RAID_TIP) end)
  view:Click('Window/Yes', function()
    PanelMgr.Close(Id.PVP_RAID_TIP)
    WorldMapMgr.Instance:BeginGoToRaid(city, pace)   -- the client warns only once
  end)
end

function M:OnShow(message)
  city, pace = message.data[0], message.data[1]
  local name = Plates.NameOf(WorldMapMgr.Instance:GetWorldCity(city))
  view:Text('Window/Text', 'You may meet other survivors at ' .. name .. '. Not all of them need be friends.')
end

return M
