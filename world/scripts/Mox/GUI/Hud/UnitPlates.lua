-- The name and health over units. The client requests a plate for each unit that it shows, and then calls the functions of the unit's hudController.
local Follower = require 'Mox/GUI/Hud/Follower'
local Items = require 'Mox/GUI/Items'
local Routines = require 'Mox/Utils/Routines'
local TargetPosition, HUDLayout, Sprite = Mox.GUI.HUD.TargetPosition, Mox.GUI.HUD.HUDLayout, Engine.Sprite

-- A friend's bar shows only when he is hurt, since the plates of people who stand together would cover each other.
-- Names that players have chosen stay as they wrote them; the game's own names are translated.
local Own, Foe = { color = 'friend', bar = 'always', isNamedByPlayers = true }, { color = 'foe', bar = 'always' }
local Friend, Villager = { color = 'friend', bar = 'when hurt', isNamedByPlayers = true }, { color = 'friend', bar = 'never' }
-- Players and strangers have the colour of friends until there is a quarrel.
local Player, Stranger = { bar = 'when hurt', isNamedByPlayers = true }, { bar = 'always', isNamedByPlayers = true }
local SmallFry = { color = 'foe', bar = 'when hurt', nameless = true }

local Left, Middle, Right = 0, 1, 2  -- columns of the layout
local Stacked = { { 'Bar', Middle }, { 'Name', Middle }, { 'HungerSign', Left }, { 'ThirstSign', Right }, { 'HeldSign', Right } }

local Above, WithoutBar = 0.9, 0.7   -- metres between the head and the plate
local OverBody = 1.1          -- metres between the ground and the plate of a friend who has died
local FriendRange = -200      -- as the client has it: metres from the camera, as a negative number
local FindSeconds = 1.2     -- how long the "!" stays
local LostStays, LostPerSecond = 0.3, 1.2   -- seconds for which lost health stays white, and how much of the bar it then shrinks by per second
local Low = 0.2             -- below this share of food or drink the plate shows a sign

local M = {}
local plates = {}           -- unit id → plate
local rare = {}             -- the rows of enemies whose bar is golden, since they seldom come

require('Mox/Manager/PlaceChange').Clears(function() rare = {} end)

-- Takes four lists of guards and one of the rare ones among them, each followed by its length.
function M.MarkGuards(...)
  local elites, count = select(9, ...)
  for i = 0, count - 1 do rare[elites[i]] = true end
end

local Plate = {}
Plate.__index = Plate

local function health(unit)
  local data = unit.ClientData
  return data.MaxHp > 0 and data.Hp / data.MaxHp or 1
end

local function fill(plate, view)
  plate.view = view
  plate.place = view:Component('', TargetPosition)
  plate.place.unit = plate.unit
  -- As long as friends can see each other, they can read each other's names.
  if plate.kind == Player then plate.place.range = FriendRange end
  plate.layout = view:Component('', HUDLayout)
  for _, part in ipairs(Stacked) do plate.layout:Add(view:Component(part[1], Engine.Widget), part[2]) end
  view:Label('Name').Markup = not plate.kind.isNamedByPlayers
  plate:ShowName()
  plate.layout:AutoLayout()
  for _, sign in ipairs { 'Name', 'Talk', 'QuestMark' } do view:Component(sign, Mox.GUI.Npc.TouchNpcEvent).npcPId = plate.unit.Pid end
  -- A dog behind its house can only be seen by its name, so a click on the name has to count.
  view:Component('Name', Engine.TouchArea).Enabled = plate.kind == Villager or plate.unit == Data:GetPlayerPet(Data.myId)
  plate:ShowSide()
  plate:OnHpChange()
  plate:ShowQuestMark(plate.mark or '')
  plate:OnShowZhuZha(plate.isHeld)
  if plate.kind == Own then plate:RefreshHAndTHUD() end
end

local function nameOn(plate) return not plate.kind.nameless and plate.unit.ClientData.Name or '' end

local function create(unit, kind)
  M.DestroyTarget(unit.Pid)
  local plate = setmetatable({ unit = unit, kind = kind }, Plate)
  plate.name = nameOn(plate)
  plates[unit.Pid] = plate
  unit.hudController = plate
  plate.follower = Follower.New('UnitPlate', unit.PlayerObj, function(view) fill(plate, view) end)
end

function M.CreatePlayer(unit) create(unit, Own) end
function M.CreateOtherPlayer(unit) create(unit, Player) end
function M.CreatePet(unit) create(unit, Friend) end
function M.CreateNpc(unit) create(unit, Villager) end
function M.CreateRobot(unit) create(unit, Stranger) end
function M.CreateEnemy(unit) create(unit, Config.Enemy[unit.ClientData.SubType].ShowNameBar and Foe or SmallFry) end

function M.DestroyTarget(pid)
  if plates[pid] then plates[pid].follower:Destroy() end
  plates[pid] = nil
end

local function touchSign(unit)
  local id = unit.ClientData.SubType
  return (Config.GatherNpc[id] or Config.TargetNpc[id]).SingTime > 0 and 'Hand' or Mox.Manager.GatherMgr.NPCSAY_ICON_NAME
end

-- The functions that the client calls on unit.hudController. The plate itself may still be loading.

-- The health that a hit has cost stays white for a moment, and then shrinks.
local function drain(plate, from)
  local view, length = plate.view, plate.view:Component('Bar', Engine.ProgressBar).Length
  local lost = view:Component('Bar/Lost', Sprite)
  lost.Width = math.floor(from * length)
  view:Show('Bar/Lost', true)
  Routines.Wait(LostStays)
  while plates[plate.unit.Pid] == plate do
    from = from - Engine.Clock.Delta * LostPerSecond
    if from <= plate.ratio then
      view:Show('Bar/Lost', false)
      break
    end
    lost.Width = math.floor(from * length)
    coroutine.yield()
  end
  plate.drains = false
end

-- Called when a quarrel between the unit and the player's hero has begun or ended.
function Plate:ShowSide()
  if self.view then self.view:Color('Bar/Fill', rare[self.unit.ClientData.SubType] and 'gold' or self.kind.color or Mox.Engine.Foes.IsAtPeace(self.unit) and 'friend' or 'foe') end
end

-- Shows or hides a part of the plate. Only parts that show take room.
function Plate:ShowPart(name, visible)
  local part = self.view:Find(name)
  if part.ActiveSelf == (visible and true or false) then return end
  self.view:Show(name, visible)
  self.layout:AutoLayout()
end

function Plate:SetHealth(ratio)
  local before = self.ratio
  self.ratio = math.max(0, math.min(1, ratio))
  self:RefreshBar()
  if not (self.view and before and self.ratio < before) or self.drains then return end
  self.drains = true
  Routines.Start(function() drain(self, before) end)
end

function Plate:OnBeAttacked()
  if self.kind == Own then Mox.Utils.GuiUtils.PlayUIHurtEffect() end
end

function Plate:ShowHp(visible)
  self.hidesHp = not visible
  self:RefreshBar()
end

function Plate:RefreshBar()
  if not self.view then return end
  local bar = self.kind.bar
  self.hasBar = not self.hidesHp and (bar == 'always' or bar == 'when hurt' and self.ratio < 1)
  self.view:Bar('Bar', self.ratio)
  self:ShowPart('Bar', self.hasBar)
  self:OnRefreshHeight()
end

function Plate:OnRefreshHeight()
  if not self.place then return end
  self.place.targetHeight = self.isFallenFriend and OverBody or (self.unit.modelHeight or 1.8) + (self.hasBar and Above or WithoutBar)
end

-- The plate says that a friend has died; otherwise the player might count on his help.
function Plate:ShowName()
  if not self.view then return end
  self.view:Text('Name', self.isFallenFriend and T('%s has fallen', self.name) or self.name, self.isFallenFriend and 'dim' or 'bright')
  self:OnRefreshHeight()
end

function Plate:OnHpChange() self:SetHealth(health(self.unit)) end
function Plate:RefreshHPOwn(ratio) self:SetHealth(ratio) end
function Plate:RefreshOtherPlayerHP() self:OnHpChange() end
function Plate:OnModelLoadComplete() self:OnRefreshHeight() end

-- Called when the hunger or thirst of the player's hero may have changed.
function Plate:RefreshHAndTHUD()
  local hero = self.view and Items.Hero()
  if not hero then return end
  self:ShowPart('HungerSign', hero.hunger < hero.hungerMax * Low)
  self:ShowPart('ThirstSign', hero.thirst < hero.thirstMax * Low)
end

-- Called when something holds the unit to the spot, and when it is free again.
function Plate:OnShowZhuZha(isHeld)
  self.isHeld = isHeld
  if self.view then self:ShowPart('HeldSign', isHeld) end
end

-- Called when the unit has died, since its other signs don't matter any more.
function Plate:ShowResist(visible)
  if self.view then self.view:Show('Signs', visible) end
end

-- Called when the unit may have been given another name.
function Plate:RefreshName()
  self.name = nameOn(self)
  self:ShowName()
end
Plate.RefreshPetHud = Plate.RefreshName

Messages.AddMessageListener(Events.PLAYER_NAME_CHANGE, function()
  local own = plates[Data.myId]
  if not own then return end
  own.unit.ClientData.Name = Data.myProfile.name
  own:RefreshName()
end)

-- Hides the bar of a dead unit; for a foe the whole plate.
function Plate:OnUnitDead()
  self.isFallenFriend = self.kind == Player or self.kind == Friend
  self:ShowName()
  self:ShowHp(false)
  if (self.kind.color == 'foe' or self.kind == Stranger) and self.view then self.view:Show('', false) end
end

function Plate:OnUnitLeaveDead()
  self.isFallenFriend = false
  self:ShowName()
  self:ShowHp(true)
  self:ShowResist(true)
  if self.view then self.view:Show('', true) end
end

function Plate:ShowFindTip()
  if not self.view then return end
  self.view:Text('Name', '!')
  Routines.Start(function()
    Routines.Wait(FindSeconds)
    if plates[self.unit.Pid] == self then self:ShowName() end
  end)
end

function Plate:SetActive(active)
  if self.view then self.view:Show('', active) end
end

-- Called when the hero gets near enough to talk to the unit or to work on it, and when he leaves.
function Plate:SetTouchIconShow(show)
  self.canTalk = show
  if not self.view then return end
  self.view:Show('Talk', show and not self.speech)
  self.view:Sprite('Talk', touchSign(self.unit))
end

-- Shows that the unit has a quest to give, '!', or to take back, '?'.
function Plate:ShowQuestMark(sign)
  self.mark = sign
  if not self.view then return end
  self.view:Show('QuestMark', sign ~= '' and not self.speech)
  self.view:Text('QuestMark/Letter', sign)
end

-- Shows what the unit says, in place of the sign.
function Plate:ShowChat(text, seconds)
  if not self.view then return end
  local view, speech = self.view, {}
  self.speech = speech
  view:Text('Speech/Text', text)
  view:Component('Speech', Sprite).Height = view:Component('Speech/Text', Engine.Label).Height + 22
  view:Show('Speech', true)
  view:Show('Talk', false)
  view:Show('QuestMark', false)
  Routines.Start(function()
    Routines.Wait(seconds)
    if self.speech == speech and plates[self.unit.Pid] == self then self:EndChat() end
  end)
end

function Plate:EndChat()
  if not self.speech then return end
  self.speech = nil
  self.view:Show('Speech', false)
  self:ShowQuestMark(self.mark or '')
  self.view:Show('Talk', self.canTalk or false)
end

return M
