-- What the Use button does with the pet, the dog house and the vehicle, and what the player is told about his pet.
local DisplayMessages = require 'Mox/GUI/Message/DisplayMessageMgr'
local Follower = require 'Mox/GUI/Hud/Follower'
local Items = require 'Mox/GUI/Items'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local View = require 'Mox/GUI/Engine/View'
local PetMgr, PetTaskMgr, Id = Mox.Manager.PetMgr, Mox.Manager.PetTaskMgr, Mox.GUI.PanelId

local FirstPet, PetPanel, DogHouse, Basket, Away = 10712125, Mox.GUI.PanelId.PET_HOUSE, 5, 10030012, 3
local NeedsHouse = T'A dog needs a home: set up a dog house'
local NeedsRoof = T'No dog will stay for a basket: upgrade it to a dog house'

local M = { House = 10030061 }

local function kind() return Data.myProfile and Data.myProfile.mainPetId or 0 end

-- The record of the main pet; nil when there is none. The very first pet doesn't count, since the server doesn't know it.
function M.Main() return kind() > 0 and kind() ~= FirstPet and PetMgr.Instance:GetMyPet(kind()) or nil end

-- The name of the main pet, or of another one of the player's.
function M.Name(petId)
  local pet = petId and PetMgr.Instance:GetMyPet(petId) or M.Main()
  return pet.name ~= '' and pet.name or View.Say(Config.Enemy[pet.petId].Name)
end

-- The kind of a pet that is resting in the dog house and could replace the main one; nil if there is none.
function M.Resting()
  local all = PetMgr.Instance:GetAllMyPetId()
  for i = 0, all.Count - 1 do
    if all[i] ~= kind() and all[i] ~= FirstPet and PetMgr.Instance:GetMyPet(all[i]).state ~= Away then return all[i] end
  end
end

-- Whether the pet has too little food to set out on an expedition.
function M.IsHungry(petId) return PetMgr.Instance:GetMyPet(petId).hunger < PetTaskMgr.Effort end

function M.ModelOf(petId) return Config.GeneralModel[Config.Enemy[petId].GeneralModelId].Model end
function M.IsAtHome() return Data.CurrentRaidId == Ids.Raid.Home end
function M.Sound(name) Mox.Engine.AudioManager.Instance:PlayOtherAudio(name) end

-- A player who has a dog house in his bag doesn't need the materials.
local function tellOfHouse()
  if Items.Count(M.House) > 0 then return Items.Tell(NeedsHouse) end
  PanelMgr.CheckShow(Id.PET_DEBRIS_NEED_PANEL)
end

-- What to do for each result of OpenPetPanelStateCheck.
local answers = {
  [0] = function() PanelMgr.CheckShow(PetPanel) end,
  [1] = tellOfHouse,
  [2] = function() Items.Tell(NeedsRoof) end,
  [3] = function() Items.Tell(T'Get a little closer') end,
  [4] = function() PanelMgr.CheckShow(Id.CHANGE_PET_NAME) end,
  [5] = function() Items.Tell(T'You have no pet') end,
}

local function open() answers[PetMgr.Instance:OpenPetPanelStateCheck()]() end

local actions = require('Mox/GUI/Hud/Use').actions

function actions.pet()
  M.Sound('bark')
  if kind() ~= FirstPet then return open() end
  MessageBox.Ask(T'A stray puppy', T'Give it a house of its own and it\'ll stay for good.', T'Take it in',
    function()
      PetMgr.Instance:PickupFirstPet(true)
      if not Mox.Manager.FurnitureMgr.Instance:HasAll(M.House) then PanelMgr.CheckShow(Id.PET_DEBRIS_NEED_PANEL) end
    end, true)
end

function actions.vehicle(unit)
  if unit == 0 then Data.myPlayerUnit:RideOffRequest() else PanelMgr.CheckShow(Id.MOTOR_BAG_PANEL, unit) end
end

-- Opens the expeditions, unless the pet has no name yet: then the player names it first.
local function openExpeditions()
  local isHere = Data:GetPlayerPet(Data.myId)
  if M.Main().name == '' and isHere then return PanelMgr.CheckShow(Id.CHANGE_PET_NAME, Id.PET_EXPEDITION_PANEL) end
  PanelMgr.CheckShow(Id.PET_EXPEDITION_PANEL)
end

require('Mox/GUI/Hud/Furniture').byType[DogHouse] = function(furniture)
  if furniture:GetItemId() == Basket then return Items.Tell(NeedsRoof) end
  if M.Main() then openExpeditions() else Items.Tell(T'Nobody lives here yet') end
end

local function tellOfReturn() DisplayMessages.TellNews(T'Your pet is back and waiting in its house') end

-- A sign over the dog house until the player collects what the pet has brought back. The message about it soon disappears.
local paw

local function removePaw()
  if paw then paw:Destroy() end
  paw = nil
end

local function showPaw()
  local house = M.IsAtHome() and PetTaskMgr.Instance:HaveCanRewardTask() and Mox.Manager.FurnitureMgr.Instance:GetFurnitureByItemId(M.House)
  local model = house and house:GetBuildingGO()
  if not model then return removePaw() end
  if paw then return paw:Follow(model.transform) end
  paw = Follower.New('PawPlate', model.transform, function(view) view:Click('Back', openExpeditions) end)
end

Messages.AddMessageListener(Events.GATHER_TICK, showPaw)
require('Mox/Manager/PlaceChange').Clears(removePaw)

Messages.AddMessageListener(Events.MESSAGE_ON_CLOSE_LOADING, function()
  if not M.IsAtHome() then return end
  if PetTaskMgr.Instance:HaveCanRewardTask() then tellOfReturn() end
  if Engine.Prefs.GetInt('PickupFirstPet', 0) ~= 1 then return end
  DisplayMessages.TellNews(NeedsHouse)
  PetMgr.Instance:ReminderFirstPet()
end)

Messages.AddMessageListener(Events.MESSAGE_ONE_PET_TASK_UPDATE, function(message)
  showPaw()
  local isShown = Mox.Manager.PanelManager.IsPanelOpened(Id.PET_EXPEDITION_PANEL)
  if isShown or PetTaskMgr.Instance:GetPetTaskState(message.Body) ~= 2 then return end
  tellOfReturn()
end)

return M
