-- The card of the city that is chosen on the map: what it is, whom the player can meet there, and how to get there or enter it.
local Energy = require 'Mox/GUI/Hud/Energy'
local Items = require 'Mox/GUI/Items'
local Links = require 'Mox/Manager/Links'
local Plates = require 'Mox/GUI/Hud/CityPlates'
local View = require 'Mox/GUI/Engine/View'
local WorldMapMgr, RaidManager = Mox.Manager.WorldMapMgr, Mox.Manager.RaidManager

local Run, Walk, Ride = 1, 2, 3
local Letters = { Run = '', Walk = 'Q', Ride = 'R' }   -- the best way also has E
local Pvp = 2   -- the kind of raid where strangers meet

local M = {}
local view, city, looksOnly

local function duration(seconds)
  return seconds < 60 and T('%s s', seconds) or T('%s min', View.Minutes(seconds))
end

-- The fuel of the vehicle that the player can ride; nil when none is offered.
function M.Fuel()
  local vehicles = Mox.Manager.VehicleManager.Instance
  return vehicles.OffersRide and vehicles:GetVehicleOilByDBId(vehicles.VehicleForMarch) or nil
end

function M.FuelSuffices(cost)
  if M.Fuel() < cost then Items.Tell(T'Not enough fuel') end
  return M.Fuel() >= cost
end

local function isRiddenTo() return Config.Raid[city.raidId].RequireVehicle ~= 0 end

-- A player who is riding, or has brought his vehicle along, will want to ride as long as there is fuel. If he is too tired to run, he can still walk.
local function bestWay(energy, fuel)
  if isRiddenTo() then return 'Ride' end
  if Mox.Manager.VehicleManager.Instance:CanWorldShowMotor() and (M.Fuel() or 0) >= fuel then return 'Ride' end
  return Energy.Get() >= energy and 'Run' or 'Walk'
end

-- Running has no key unless it is the best way: it costs energy, and the letters of the other ways mustn't change their meaning.
local function giveLetters(best)
  for way, letter in pairs(Letters) do
    local now = way == best and 'E' or letter
    view:Text('Card/' .. way .. '/Key/Letter', now)
    view:Show('Card/' .. way .. '/Key', now ~= '')
    view:Component('Card/' .. way, Engine.KeyTwin).Names = way == best and 'E ' .. letter or letter
    view:Component('Card/' .. way, Mox.GUI.Beckons).Enabled = way == best
  end
end

local function costs(name)
  local use = WorldMapMgr.Instance:GetGotoRaidUseInfo(name)   -- counts from 0: energy for running, seconds of running, of walking, fuel, seconds of riding
  giveLetters(bestWay(use[0], use[3]))
  view:Text('Card/Run/Note', duration(use[1]) .. (use[0] > 0 and '   ' .. T('%s energy', use[0]) or ''))
  view:Dull('Card/Run', Energy.Get() < use[0])
  view:Text('Card/Walk/Note', duration(use[2]))
  local fuel = M.Fuel() or 0
  view:Text('Card/Ride/Note', T('%s   %d/%d fuel', duration(use[4]), fuel, use[3]))
  view:Dull('Card/Ride', fuel < use[3])
end

-- How many places of each chapter the player has completed with all three stars, for which he has to beat every enemy there. Only our own server counts that.
local Chapters = {
  function(done, all) return T('The dry river: %d of %d cleared', done, all) end,
  function(done, all) return T('The green hills: %d of %d cleared', done, all) end,
}

local AllStars = 3

local function chapter()
  local raids = RaidManager.Instance
  local of = Data.ServerKnowsAdditions and Chapters[Config.Raid[city.raidId].ChapterId]
  view:Show('Card/Chapter', of)
  if not of then return end
  local stars = raids:GetRaidStars(city.raidId)
  for i = 1, AllStars do view:Color('Card/Chapter/Star' .. i, i <= stars and 'gold' or 'dim') end
  view:Text('Card/Chapter/Explored', stars == AllStars and T'Cleared' or T'Beat every enemy there')
  local done, all = 0, 0
  for mode = 1, 2 do
    local list = raids:GetRaidIDList(Config.Raid[city.raidId].ChapterId, mode)
    for i = 0, list and list.Count - 1 or -1 do
      all = all + 1
      if raids:GetRaidStars(list[i]) == AllStars then done = done + 1 end
    end
  end
  view:Text('Card/Chapter/Of', of(done, all))
end

-- The names of the places where the player can meet friends of any level.
local function meetingPlaces()
  local names = {}
  for of = 1, #Chapters do
    for mode = 1, 2 do
      local list = RaidManager.Instance:GetRaidIDList(of, mode)
      for i = 0, list and list.Count - 1 or -1 do
        local row = Config.Raid[list[i]]
        if row.RaidType == Pvp and row.RequireLevel == 0 then names[#names + 1] = View.Say(row.Name) end
      end
    end
  end
  return table.concat(names, ', ')
end

-- Says who else comes to a place, so that friends know where they can meet.
local function company(raid)
  if raid == Ids.Raid.Home then return '' end
  if WorldMapMgr.Instance:GetNeighborName(raid) ~= '' then return Data.ServerKnowsAdditions and T'If your neighbour is in, you\'ll meet them here.' or '' end
  if WorldMapMgr.Instance:CheckIsClanRaid(raid) then return '' end
  if Config.Raid[raid].RaidType ~= Pvp then return T('No other players come here. You can meet friends at: %s.', meetingPlaces()) end
  return T'Players meet here.' .. (Data.ServerKnowsAdditions and ' ' .. T('Anything you drop on purpose stays for %d minutes, and anyone can take it.', Jq.ConfigGen.ItemDropConfig.ToAllItemDisappearkTime // 60) or '')
end

local function show()
  if not view then return end
  view:Show('Card', city ~= nil)
  if not city then return end
  local here = WorldMapMgr.Instance:GetCurrentCityName() == city.Name
  view:Text('Card/Title', Plates.NameOf(city))
  view:Text('Card/Text', View.Say(Config.Raid[city.raidId].Desc))
  view:Text('Card/Company', company(city.raidId))
  view:Show('Card/Company', company(city.raidId) ~= '')
  chapter()
  view:Show('Card/Tell', Links.CanTell())
  local level = Config.Raid[city.raidId].RequireLevel
  local isForClans = WorldMapMgr.Instance:CheckIsClanRaid(city.raidId) and not Mox.Manager.ClanMgr.Instance.MyClanInfo
  local gear = Config.Raid[city.raidId].RequireItem
  local lacksGear = not here and gear ~= 0 and not Mox.Game.PlayerItemManager.Instance:GetItem(gear)
  local lacksLevel = not here and Items.Hero().level < level
  local lacksRide = not here and isRiddenTo() and not M.Fuel()
  local isBarred = isForClans or lacksGear or lacksLevel or lacksRide
  local hasWays = not looksOnly and not isBarred
  view:Show('Card/Ways', hasWays)
  if not here and not looksOnly then costs(city.Name) end
  view:Show('Card/Why', looksOnly or isBarred)
  view:Show('Card/Enter', here)
  view:Show('Card/Run', not here and not isRiddenTo())
  view:Show('Card/Walk', not here and not isRiddenTo())
  view:Show('Card/Ride', not here and M.Fuel())
  local isGoal = looksOnly and WorldMapMgr.Instance:GetWorldMoveTargetID() == city.raidId
  view:Text('Card/Why', isForClans and T'You need a clan to get in.' or lacksGear and T('To get there you need: %s.', View.Say(Config.Item[gear].Name)) or lacksLevel and T('Opens at level %s.', level)
    or lacksRide and T'You can\'t get there on foot: set out from home on your motorbike.' or isGoal and T'You\'re on your way here.' or T'You\'re already travelling. Finish that trip first.')
end

local function walk() WorldMapMgr.Instance:BeginGoToRaid(city.Name, Walk) end

local function run()
  local cost = WorldMapMgr.Instance:GetGotoRaidUseInfo(city.Name)[0]
  if Energy.Suffices(cost) then WorldMapMgr.Instance:BeginGoToRaid(city.Name, Run) end
end

local function ride()
  if M.FuelSuffices(WorldMapMgr.Instance:GetGotoRaidUseInfo(city.Name)[3]) then WorldMapMgr.Instance:BeginGoToRaid(city.Name, Ride) end
end

function M.Bind(panel)
  view = panel
  view:Click('Card/Run', run)
  view:Click('Card/Walk', walk)
  view:Click('Card/Ride', ride)
  view:Click('Card/Enter', function() RaidManager.Instance:TryEnterRaid(city.raidId) end)
  view:Click('Card/Tell', function() Links.Tell(Links.Place(city.raidId)) end)
  view:Click('Card/Close', function() M.Choose('') end)
  show()
end

Messages.AddMessageListener(Events.MESSAGE_ENTER_CLAN_STATE_UPDATE, show)

function M.Unbind() view = nil end

function M.IsOpen() return city ~= nil end

-- Shows a city's card; an empty name closes it. With "OnlySeeDetail", the player is already travelling and can't set out again. If the card has opened by
-- itself, a press in the next moment was meant for whatever was there before, and mustn't start a journey.
function M.Choose(name, detail)
  if city then city:HideSelectObj() end
  city, looksOnly = WorldMapMgr.Instance:GetWorldCity(name), detail == 'OnlySeeDetail'
  if city then
    city:ShowSelectObj()
    WorldMapMgr.Instance:MoveIntoSight(name)
  end
  show()
  if city and view and not Engine.Sight.IsPressing then Engine.Sight.NoteCome(view:Find('Card')) end
end

-- Called when the player has set out or arrived.
function M.Refresh(isOnTheWay)
  looksOnly = isOnTheWay
  show()
end

-- Called when a city is removed with its scene: closes its card.
function M.Forget(name)
  if not city or city.Name ~= name then return end
  city = nil
  show()
end

return M
