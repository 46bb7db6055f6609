-- The card of the city that is chosen on the map: what it is, whom the player can meet there, and how to get there or enter it.
local Channels = require 'Mox/Manager/Channels'
local Energy = require 'Mox/GUI/Hud/Energy'
local Items = require 'Mox/GUI/Items'
local Links = require 'Mox/Manager/Links'
local Plates = require 'Mox/GUI/Hud/CityPlates'
local View = require 'Mox/GUI/Engine/View'
local WorldMapMgr, RaidManager, Goal = Mox.Manager.WorldMapMgr, Mox.Manager.RaidManager, Mox.Controller.Goal

local Run, Walk, Ride = 1, 2, 3
local Ways = { 'Run', 'Walk', 'Ride', 'Enter' }
local Letters = { Run = '', Walk = 'Q', Ride = 'R' }   -- the best way also has E and Enter
local GoalPlate = 'NoviceCollectionPanel'
local Pvp = 2   -- the kind of raid where strangers meet

local M = {}
local view, city, looksOnly
local isEFree = true   -- whether no button of the card has E
local best      -- the way to the chosen place that has E
local declined  -- the name of the place whose card the player has clicked away last
local isTaken   -- whether the player has chosen the place himself; otherwise the map has opened the card, to show him the place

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

-- Who sits on his vehicle means to ride, as long as there is fuel for it. Who is too tired to run can still walk.
local function bestWay(energy, fuel)
  if Mox.Manager.VehicleManager.Instance:CanWorldShowMotor() and (M.Fuel() or 0) >= fuel then return 'Ride' end
  return Energy.Get() >= energy and 'Run' or 'Walk'
end

-- When running isn't the best way, no key runs: it costs energy, and no letter may mean another way than before.
local function giveLetters()
  for way, letter in pairs(Letters) do
    local now = way == best and 'E' or letter
    view:Text('Card/' .. way .. '/Key/Letter', now)
    view:Component('Card/' .. way, Engine.KeyTwin).Names = way == best and 'E Enter ' .. letter or letter
    view:Component('Card/' .. way, Mox.GUI.Beckons).Enabled = way == best
  end
end

local function costs(name)
  local use = WorldMapMgr.Instance:GetGotoRaidUseInfo(name)   -- counts from 0: energy for running, seconds of running, of walking, fuel, seconds of riding
  best = bestWay(use[0], use[3])
  giveLetters()
  view:Text('Card/Run/Note', duration(use[1]) .. (use[0] > 0 and '   ' .. T('%s energy', use[0]) or ''))
  view:Dull('Card/Run', Energy.Get() < use[0])
  view:Text('Card/Walk/Note', duration(use[2]))
  local fuel = M.Fuel() or 0
  view:Text('Card/Ride/Note', T('%s   %d/%d fuel', duration(use[4]), fuel, use[3]))
  view:Dull('Card/Ride', fuel < use[3])
end

-- How many places of each chapter the player has completed with all three stars, for which he has to beat every enemy there.
local Chapters = {
  function(done, all) return T('The dry river: %d of %d cleared', done, all) end,
  function(done, all) return T('The green hills: %d of %d cleared', done, all) end,
}

local AllStars = 3

local function chapter()
  local raids = RaidManager.Instance
  local of = Chapters[Config.Raid[city.raidId].ChapterId]
  view:Show('Card/Chapter', of ~= nil)
  if not of then return end
  local stars = raids:GetRaidStars(city.raidId)
  for i = 1, AllStars do view:Color('Card/Chapter/Star' .. i, i <= stars and 'gold' or 'dim') end
  local isNew = Mox.Utils.GuiUtils.IsRaidFirstPass(city.raidId)
  view:Text('Card/Chapter/Explored', stars == AllStars and T'Cleared' or isNew and T'Not seen yet' or T'Beat all who live there')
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

-- The names of the places where the player can meet friends at his level.
local function meetingPlaces()
  local names = {}
  for of = 1, #Chapters do
    for mode = 1, 2 do
      local list = RaidManager.Instance:GetRaidIDList(of, mode)
      for i = 0, list and list.Count - 1 or -1 do
        local row = Config.Raid[list[i]]
        if row.RaidType == Pvp and Items.Hero().level >= row.RequireLevel then names[#names + 1] = View.Say(row.Name) end
      end
    end
  end
  return table.concat(names, ', ')
end

-- Friends who want to meet have to know where they can, and whether they can write to each other there.
local function company(raid)
  if raid == Ids.Raid.Home then return '' end
  if WorldMapMgr.Instance:GetNeighborName(raid) ~= '' then return T'Guests meet here, but never the owner.' end
  local isForClans = WorldMapMgr.Instance:CheckIsClanRaid(raid)
  if Config.Raid[raid].RaidType ~= Pvp and not isForClans then return T('You are alone here. Friends can join you at: %s.', meetingPlaces()) end
  local meeting = isForClans and '' or T'Players meet here.' .. ' '
  return Channels.CanWriteAnywhere() and meeting or meeting .. T'To chat here, make a pigeon perch (K) and upgrade it at home to a dovecote.'
end

local function giveKey(button, isFree)
  view:Show(button .. '/Key', isFree)
  view:Component(button, Engine.KeyTwin).Enabled = isFree
end

local function isGoalElsewhere()
  if not view:Find(GoalPlate).ActiveSelf or WorldMapMgr.Instance.IsMarching then return false end
  local raid = Goal.RaidId
  if raid == Data.LastRaidId or city and city.raidId == raid then return false end
  local goal = Plates.CityOf(raid)
  return goal ~= nil and goal.Name ~= declined
end

-- While E has nothing to do on the card, it shows the place of the goal, so that who presses on doesn't go back in where he has just left. Without a goal
-- elsewhere, or once he has clicked its card away, it shows where the player is. To be called in every frame, since the goal may change.
function M.GiveFreeKey()
  local isGoals = isEFree and isGoalElsewhere()
  giveKey(GoalPlate, isGoals)
  giveKey('Menu/Here', isEFree and not isGoals)
end

-- No key sends the player off by a card that he hasn't chosen: its first press takes the card, as a click on the place does, and the buttons show their keys.
-- Enter writes to friends until the card is his.
local function giveKeys(hasWays, isHis)
  isEFree = not hasWays
  for _, way in ipairs(Ways) do giveKey('Card/' .. way, hasWays and isHis and (way ~= 'Run' or best == way)) end
  view:Show('Card/Take', hasWays and not isHis)
  giveKey('ChatButton', not (hasWays and isHis))
  M.GiveFreeKey()
end

local function show()
  if not view then return end
  view:Show('Card', city ~= nil)
  if not city then return giveKeys(false) end
  local here = WorldMapMgr.Instance:GetCurrentCityName() == city.Name
  view:Text('Card/Title', Plates.NameOf(city))
  view:Text('Card/Text', View.Say(Config.Raid[city.raidId].Desc))
  view:Text('Card/Company', company(city.raidId))
  view:Show('Card/Company', company(city.raidId) ~= '')
  chapter()
  view:Show('Card/Tell', Links.CanTell())
  local level = Config.Raid[city.raidId].RequireLevel
  local isForClans = WorldMapMgr.Instance:CheckIsClanRaid(city.raidId) and not Mox.Manager.ClanMgr.Instance.MyClanInfo
  local isBarred = isForClans or not here and Items.Hero().level < level
  local hasWays = not looksOnly and not isBarred
  view:Show('Card/Ways', hasWays)
  if not here and not looksOnly then costs(city.Name) end
  giveKeys(hasWays, here or isTaken)
  view:Show('Card/Why', looksOnly or isBarred)
  view:Show('Card/Enter', here)
  view:Show('Card/Run', not here)
  view:Show('Card/Walk', not here)
  view:Show('Card/Ride', not here and M.Fuel())
  local isGoal = looksOnly and WorldMapMgr.Instance:GetWorldMoveTargetID() == city.raidId
  view:Text('Card/Why', isForClans and T'Only for members of a clan.' or isBarred and T('Open to you from level %s.', level) or isGoal and T'You are on your way here.' or T'You are on the way. Arrive first, then set out again.')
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
  view:Component(GoalPlate, Engine.KeyTwin).Names = 'E'
  view:Click('Card/Run', run)
  view:Click('Card/Walk', walk)
  view:Click('Card/Ride', ride)
  view:Click('Card/Enter', function() RaidManager.Instance:TryEnterRaid(city.raidId) end)
  view:Click('Card/Tell', function()
    if city.playerId == 0 then return Links.Tell('raid', city.raidId) end
    Links.Tell('home', city.playerId, city.playerId == Data.myId and Data.myProfile.name or WorldMapMgr.Instance:GetNeighborName(city.raidId))
  end)
  view:Click('Card/Take', function()
    M.Choose(city.Name)
    view:Component('Card/' .. best, Mox.GUI.Beckons):Play()
  end)
  view:Click('Card/Close', function()
    -- Who presses Escape again and again may not have seen what he closes.
    if not Engine.KeyTwin.IsActing then declined = city.Name end
    M.Choose('')
  end)
  show()
end

Messages.AddMessageListener(Events.MESSAGE_ENTER_CLAN_STATE_UPDATE, show)

function M.Unbind() view = nil end

function M.IsOpen() return city ~= nil end

-- Shows the card of a city; an empty name closes it. With "OnlySeeDetail" the player is on his way already, and can't set out again.
function M.Choose(name, detail)
  if city then city:HideSelectObj() end
  city, looksOnly, isTaken = WorldMapMgr.Instance:GetWorldCity(name), detail == 'OnlySeeDetail', true
  if city then
    city:ShowSelectObj()
    WorldMapMgr.Instance:MoveIntoSight(name)
  end
  show()
end

-- To be called when the map has opened a card by itself. A click that was meant for what lay there before must not send the player anywhere, either. Who has
-- just arrived has come to go in, and gets through if he presses on.
function M.NoteUnasked(hasArrived)
  isTaken = false
  show()
  if not view then return end
  Engine.Sight.NoteCome(view:Find('Card'))
end

-- Called when the player has set out or arrived.
function M.Refresh(isOnTheWay)
  looksOnly = isOnTheWay
  show()
end

-- Called when a city is removed with its scene: closes its card.
function M.Forget(name)
  if declined == name then declined = nil end
  if not city or city.Name ~= name then return end
  city = nil
  show()
end

return M
