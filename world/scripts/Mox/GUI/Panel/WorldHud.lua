-- The texts and buttons over the world map. The client calls the functions below by name, even while the panel is still loading.
local View = require 'Mox/GUI/Engine/View'
local Card = require 'Mox/GUI/Hud/CityCard'
local Plates = require 'Mox/GUI/Hud/CityPlates'
local Energy = require 'Mox/GUI/Hud/Energy'
local Follower = require 'Mox/GUI/Hud/Follower'
local Marches = require 'Mox/GUI/Hud/Marches'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Vitals = require 'Mox/GUI/Hud/Vitals'
local Way = require 'Mox/GUI/Hud/Way'
local GuiMgr, WorldMapMgr = Mox.GUI.GuiMgr, Mox.Manager.WorldMapMgr

local Run, Ride = 1, 3
local ArrowInset = 52   -- from the screen's edge to the middle of an arrow
local ArrowRoom = 76    -- between the centres of two arrows
local TopInset = 130    -- kept free at the top for the energy and the buttons

local M = {}
function M.New() return M end   -- there is only one such panel

local view
local hand              -- the hand that points at the place to which the guide sends the player
local hasJustCome       -- whether the player has just opened the map, and no place has been selected for him yet
local journey           -- the time left on the player's journey, and the energy or fuel it would cost to run or ride; nil while he isn't travelling

local function showEnergy()
  if view then view:Text('Energy/Value', string.format('%d / %d', Energy.Get())) end
end

local short = View.ShortTime

local function showJourney()
  if not view then return end
  view:Show('Journey', journey ~= nil)
  if not journey then return end
  local city = Plates.CityOf(WorldMapMgr.Instance:GetWorldMoveTargetID())
  view:Plain('Journey/Text', city.raidId == Ids.Raid.Home and T'On the way home' or T('Destination: %s', Plates.NameOf(city)))
  view:Text('Journey/Time', short(journey.time))
  view:Show('Journey/Run', journey.energy > 0)
  view:Text('Journey/Run', T('Run: %s energy', journey.energy))
  view:Show('Journey/Ride', journey.oil > 0 and Card.Fuel())
  view:Text('Journey/Ride', T('Ride: %s fuel', journey.oil))
end

-- Whether the camera is moving over the map; it can't be sent elsewhere until it arrives.
local function isFlying() return Data.cameraManager.isOnceModeCameraMoving end

-- Moves the map to the player's home and opens its card, so that one more click takes him there or lets him in.
local function showHome()
  if not isFlying() then WorldMapMgr.Instance:QuickMoveToHome() end
  local home = Plates.CityOf(Ids.Raid.Home)
  if home then Card.Choose(home.Name, journey and 'OnlySeeDetail') end
end

local function showCurrentCity()
  if not isFlying() then WorldMapMgr.Instance:QuickMoveToCurrentPos() end
  Card.Choose(WorldMapMgr.Instance:GetCurrentCityName(), journey and 'OnlySeeDetail')
end

-- During a journey, the player isn't at any place, so this shows the card of his destination.
local function showWhereHeIs()
  local target = WorldMapMgr.Instance.IsMarching and Plates.CityOf(WorldMapMgr.Instance:GetWorldMoveTargetID())
  if not target then return showCurrentCity() end
  if not isFlying() then WorldMapMgr.Instance:QuickMoveToCurrentPos() end
  Card.Choose(target.Name, 'OnlySeeDetail')
end

Messages.AddMessageListener(Events.PLAYER_ENERGY_CHANGE, showEnergy)
Messages.AddMessageListener(Events.WORLD_TICK, showEnergy)
Messages.AddMessageListener(Events.MESSAGE_START_MOVE_TO_RAID, function() Card.Refresh(true) end)
Messages.AddMessageListener(Events.MESSAGE_END_MOVE_TO_RAID, showCurrentCity)

function M:Awake(go)
  view = View.New(go)
  Card.Bind(view)
  Energy.plate = view:Component('Energy', Mox.GUI.BlinkChildrenEffect)
  for _, group in ipairs({ 'Menu', 'Arrows' }) do
    view:Click(group .. '/Home', showHome)
    view:Click(group .. '/Here', showWhereHeIs)
  end
  view:Click('Arrows/Cart', function()
    if isFlying() then return end
    WorldMapMgr.Instance:QuickMoveToSevenDay()
    -- The open card is about another place than the one the player now sees, so E mustn't act on it.
    Card.Choose('')
  end)
  view:Click('Journey/Run', function()
    if Energy.Suffices(journey.energy) then WorldMapMgr.Instance:ChangeGoToRaid(Run) end
  end)
  view:Click('Journey/Ride', function()
    if Card.FuelSuffices(journey.oil) then WorldMapMgr.Instance:ChangeGoToRaid(Ride) end
  end)
end

-- The panel is destroyed at logout. This script stays, and is called again before the next panel has loaded.
function M:OnDestroy()
  view, Energy.plate = nil, nil
  Card.Unbind()
end

function M:OnShow()
  hasJustCome = true
  showEnergy()
  showJourney()
end

-- When the map opens, it shows a card as soon as nothing else is talking to the player and he isn't pressing anything.
local function showFirstCard()
  hasJustCome = false
  if WorldMapMgr.Instance.IsMarching or Card.IsOpen() or Way.Choose(WorldMapMgr.Instance.FirstChoice) then return end
  showCurrentCity()
end

-- Once the player has closed that card, E opens the card of the place where he is.
local function giveLetter()
  local isFree = not hasJustCome and not Card.IsOpen()
  if isFree == view:Find('Menu/Here/Key').ActiveSelf then return end
  view:Show('Menu/Here/Key', isFree)
  view:Component('Menu/Here', Engine.KeyTwin).Names = isFree and 'E' or ''
end

function M:Update()
  Vitals.Cover(view, 'Energy')
  if hasJustCome and Mox.Manager.Unasked.IsTimeFor(Mox.GUI.PanelId.NPC_CHATDIALOG) then showFirstCard() end
  giveLetter()
  -- Beside the open chat, there is only room for the card on the right, where the time is shown during a journey.
  view:Component('Card', Engine.Widget).Pivot = PanelMgr.IsOpen(Mox.GUI.PanelId.CHAT_MAIN) and not journey and Engine.Side.BottomRight or Engine.Side.Bottom
end

-- Cities

M.AddWorldHud, M.UpdateWorldHud = Plates.Add, Plates.Refresh
M.ChoosedOneWorldHud = Card.Choose

function M.RemoveWorldHud(name)
  M.RefreshGuideTip()
  Plates.Remove(name)
  Card.Forget(name)
end

function M.OnTickWorldHud(name, time) Plates.Note(name, time and T('Closes in %s', short(time)) or T'Closed') end

function M.UpdatePVPRaidTime(name, count, time) Plates.Note(name, time and (count == 1 and T('One player, %s left', short(time)) or T('%s players, %s left', count, short(time)))) end

function M.OnPickBodyWorldHudTick(name, time) Plates.Alarm(name, time and T('Your things: %s', short(time))) end

local isHomeAttacked = false

function M.RefreshZombieHome(arrived, node)
  isHomeAttacked = arrived
  Plates.Note(node.name, arrived and T'The dead are here!' or nil)
end

-- Points the hand at an object of the map; nil removes it.
function M.RefreshGuideTip(node)
  if hand then hand:Destroy() end
  hand = node and Follower.New('GuideHand', node, function() end)
end

-- Marches

function M.UpdateCurrentPos(shown, node, time, energy, oil)
  Plates.SetMarching(shown)
  if not shown then
    Marches.Remove('me')
    journey = nil
    return showJourney()
  end
  Marches.Update('me', node, short(time), 'Person')
  if journey and journey.time == time and journey.energy == energy then return end
  journey = { time = time, energy = energy, oil = oil }
  showJourney()
end

function M.HideCurrentRaidInfo() Card.Choose('') end

function M.UpdateOtherPlayerPos(raid, player, node, time, name, level)
  Marches.Update(raid .. '/' .. player, node, name .. '\n' .. short(time), 'Person')
end

function M.RemoveOtherPlayerPos(raid, player) Marches.Remove(raid .. '/' .. player) end

-- While zombies are attacking the home, the next wave isn't shown.
function M.RefreshZombieComing(shown, node, time)
  if not shown or isHomeAttacked then return Marches.Remove('zombies') end
  local count = WorldMapMgr.Instance.HomeEnemyNextCount
  Marches.Update('zombies', node, (count == 1 and T'One of the dead' or T('%d of the dead', count)) .. '\n' .. T('at your home in %s', short(time)), 'Skull')
end

-- Arrows at the edge of the screen that point to places outside it. The client sends their offsets in pixels from the centre.

local ranked, spots = { 'Cart', 'Home', 'Here' }, {}   -- spots: the positions of the visible ones

-- If several arrows point in nearly the same direction, only the first is shown. The menu has buttons for the same places.
local function isTaken(name, x, y)
  for _, other in ipairs(ranked) do
    if other == name then return false end
    local spot = spots[other]
    if spot and (x - spot.x) ^ 2 + (y - spot.y) ^ 2 < ArrowRoom ^ 2 then return true end
  end
end

local function point(name, shown, angle, offset)
  if not view then return end
  spots[name] = nil
  if not shown then return view:Show('Arrows/' .. name, false) end
  local arrows = view:Find('Arrows').transform
  local width, height = Engine.Screen.Width, Engine.Screen.Height
  local edge = Engine.PanelSpace.OfScreen(arrows, Engine.Vector2.New(width / 2 + offset.x, height / 2 + offset.y))
  local x, y = edge.x, edge.y
  local length = math.sqrt(x * x + y * y)
  local shorter = (length - ArrowInset) / length
  local highest = Engine.PanelSpace.OfScreen(arrows, Engine.Vector2.New(0, height)).y - TopInset
  if y * shorter > highest then shorter = highest / y end   -- the arrow moves towards the centre, so that it still points at the place
  x, y = x * shorter, y * shorter
  local hasRoom = not isTaken(name, x, y)
  view:Show('Arrows/' .. name, hasRoom)
  if hasRoom then spots[name] = { x = x, y = y } end
  view:Find('Arrows/' .. name).transform.localPosition = Engine.Vector3.New(x, y, 0)
  view:Find('Arrows/' .. name .. '/Tip').transform.localEulerAngles = Engine.Vector3.New(0, 0, -angle)
end

function M.UpdateMyHomeArrow(shown, angle, offset) point('Home', shown, angle, offset) end

-- The arrow to the cart with the next reward of the player's first week.
function M.UpdateSevenDayArrow(shown, angle, offset) point('Cart', shown, angle, offset) end

function M.UpdateSevenDayCountDown(shown, node, time)
  if shown then Marches.Update('cart', node, short(time)) else Marches.Remove('cart') end
end

-- The arrow to the place where the player is. It is hidden while he is at home, since another arrow points there already.
function M.UpdateMyLocationArrow(shown, angle, offset)
  local here = Data.LastRaidId
  point('Here', shown and here ~= 0 and here ~= Ids.Raid.Home, angle, offset)
end

return M
