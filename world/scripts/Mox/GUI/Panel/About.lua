-- Shows an item or a place that a player has linked in the chat. If it's a place and the player is on the map, the map moves there instead. Elsewhere, a
-- button leads to the map.
local Card = require 'Mox/GUI/Hud/CityCard'
local Items = require 'Mox/GUI/Items'
local Links = require 'Mox/Manager/Links'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Plates = require 'Mox/GUI/Hud/CityPlates'
local View = require 'Mox/GUI/Engine/View'
local WorldMapMgr = Mox.Manager.WorldMapMgr

local M = require('Mox/GUI/Engine/Window').Define()

local onMap   -- the link to the place that opens once the map does

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  local link = onMap
  onMap = nil
  if link and Data.CurrentRaidId == Ids.Raid.World then PanelMgr.CheckShow(Mox.GUI.PanelId.TIPS, link) end
end)

function M:Build(view)
  view:Click('Map', function()
    if not Mox.Manager.GatherMgr.Instance:GoToWorld() then return end
    onMap = self.link
    self:Close()
    PanelMgr.Close(Mox.GUI.PanelId.CHAT_MAIN)
  end)
end

function M:Open(link)
  local kind, id = link:match('(%a+)=(%d+)')
  id = tonumber(id)
  self.link, self.item = link, kind == 'item' and id
  self.place = kind == 'raid' and id or kind == 'home' and WorldMapMgr.Instance:GetHomeRaid(id)
  local city = self.place and Plates.CityOf(self.place)
  if not city then return end
  self:Close()
  PanelMgr.Close(Mox.GUI.PanelId.CHAT_MAIN)   -- the chat would cover the card
  WorldMapMgr.Instance:QuickMoveToCity(city.Name)
  Card.Choose(city.Name)
end

function M:Refresh(view)
  local row = self.item and Config.Item[self.item] or Config.Raid[self.place]
  view:Plain('Title', Links.Read(self.link))
  -- The map only learns of new neighbours when it opens.
  local isOnMap = Data.CurrentRaidId == Ids.Raid.World
  view:Text('Desc', row and View.Say(row.Desc) or isOnMap and T'Your map has no room for this home.' or T'Look for this home on your map.')
  view:Show('Map', self.place and not isOnMap and self.place ~= Data.CurrentRaidId)
  view:Show('Icon', self.item)
  view:Icon('Icon', self.item and row.Icon)
  view:Text('Gives', self.item and Items.Gives(self.item) or '')
end

return M
