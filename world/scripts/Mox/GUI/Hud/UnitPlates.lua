-- Name and health over units. The client makes a plate for each unit it shows and then talks to the unit's hudController.
local Follower = require 'Mox/GUI/Hud/Follower'
local Routines = require 'Mox/Utils/Routines'
local TargetPosition, Sprite = Mox.GUI.HUD.TargetPosition, Engine.Sprite

local Green, Red = Engine.Color.Parse('8fc46a'), Engine.Color.Parse('d8604a')

-- A friend who is well shows no bar: the plates of those who stand together would cover each other.
local Own, Foe = { color = Green, bar = 'always' }, { color = Red, bar = 'always' }
local Friend, Villager = { color = Green, bar = 'when hurt' }, { color = Green, bar = 'never' }

local Above, WithoutBar = 0.7, 0.4   -- metres between the head and the plate
local FindSeconds = 1.2     -- how long the "!" stays
local OwnRoom = { x = 90, y = 34 }   -- around the hero's plate, where another name would run into his

local M = {}
local plates = {}           -- unit id → plate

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
  view:Text('Name', plate.name)
  view:Component('Bar/Fill', Sprite).Color = plate.kind.color
  plate:OnHpChange()
end

local function create(unit, kind)
  M.DestroyTarget(unit.Pid)
  local plate = setmetatable({ unit = unit, kind = kind, name = unit.ClientData.Name or '' }, Plate)
  plates[unit.Pid] = plate
  unit.hudController = plate
  plate.follower = Follower.New('UnitPlate', unit.PlayerObj, function(view) fill(plate, view) end)
end

function M.CreatePlayer(unit) create(unit, Own) end
function M.CreateOtherPlayer(unit) create(unit, Friend) end
function M.CreatePet(unit) create(unit, Friend) end
function M.CreateNpc(unit) create(unit, Villager) end
function M.CreateRobot(unit) create(unit, Foe) end
function M.CreateEnemy(unit) create(unit, Foe) end

function M.DestroyTarget(pid)
  if plates[pid] then plates[pid].follower:Destroy() end
  plates[pid] = nil
end

-- Who stands right behind the hero, as his dog often does, goes without a name meanwhile.
function M.MakeRoomFor(hero)
  local own = hero and plates[hero.Pid]
  if not own or not own.view then return end
  local middle = own.view.go.transform.localPosition
  for _, plate in pairs(plates) do
    if plate ~= own and plate.view then
      local at = plate.view.go.transform.localPosition
      plate.view:Show('Name', math.abs(at.x - middle.x) > OwnRoom.x or math.abs(at.y - middle.y) > OwnRoom.y)
    end
  end
end

-- What the client calls on unit.hudController. The plate itself may still be loading.

function Plate:SetHealth(ratio)
  self.ratio = math.max(0, math.min(1, ratio))
  self:RefreshBar()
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
  self.view:Show('Bar', self.hasBar)
  self:OnRefreshHeight()
end

function Plate:OnRefreshHeight()
  if self.place then self.place.targetHeight = (self.unit.modelHeight or 1.8) + (self.hasBar and Above or WithoutBar) end
end

function Plate:OnHpChange() self:SetHealth(health(self.unit)) end
function Plate:RefreshHPOwn(ratio) self:SetHealth(ratio) end
function Plate:RefreshOtherPlayerHP() self:OnHpChange() end
function Plate:OnModelLoadComplete() self:OnRefreshHeight() end

-- It may have another name.
function Plate:RefreshPetHud()
  self.name = self.unit.ClientData.Name or ''
  if self.view then self.view:Text('Name', self.name) end
end

function Plate:OnUnitDead() self:ShowHp(false) end
function Plate:OnUnitLeaveDead() self:ShowHp(true) end

function Plate:ShowFindTip()
  if not self.view then return end
  self.view:Text('Name', '!')
  Routines.Start(function()
    Routines.Wait(FindSeconds)
    if plates[self.unit.Pid] == self then self.view:Text('Name', self.name) end
  end)
end

-- One can talk to him now.
function Plate:SetTouchIconShow(show)
  self.canTalk = show
  if self.view then self.view:Show('Talk', show and not self.speech) end
end

-- He says something, in place of the sign.
function Plate:ShowChat(text, seconds)
  if not self.view then return end
  local view, speech = self.view, {}
  self.speech = speech
  view:Text('Speech/Text', text)
  view:Component('Speech', Sprite).Height = view:Component('Speech/Text', Engine.Label).Height + 22
  view:Show('Speech', true)
  view:Show('Talk', false)
  Routines.Start(function()
    Routines.Wait(seconds)
    if self.speech ~= speech or plates[self.unit.Pid] ~= self then return end
    self.speech = nil
    view:Show('Speech', false)
    view:Show('Talk', self.canTalk or false)
  end)
end

return M
