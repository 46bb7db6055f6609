-- The window of the player's main pet: its bowl, its pack, and whether it follows him at home.
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Pets = require 'Mox/Manager/Pets'
local PetMgr = Mox.Manager.PetMgr

local Staying, Following = 1, 2
local Store, Pack, Bowl = -2, 0, 7

local M = require('Mox/GUI/Engine/Piece').Define(require 'Mox/GUI/Panel/Carrier')

local function eats(item) return Items.IsSupply(item) and Config.Consumable[Config.Item[item].RelatedId].PetHunger > 0 end

function M:Build(view)
  view:Click('Feed', function()
    PetMgr.Instance:SendEatMessage()
    Pets.Sound('eat')
  end)
  view:Click('Stay', function() PetMgr.Instance:SendChangeStateMessage(0, Pets.Main().state == Staying and Following or Staying) end)
  view:Click('Rename', function()
    self:Close()
    PanelMgr.CheckShow(Mox.GUI.PanelId.CHANGE_PET_NAME)
  end)
  self:On(Events.MESSAGE_PET_REFRESH_PET_INFO, Events.MESSAGE_PET_REFRESH_PET_STATE, Events.MESSAGE_PET_RESET_FOOD_CELL,
    Events.MESSAGE_PET_RESET_CELL, Events.MESSAGE_RESET_COMMON_BAG_CELL)
end

function M:Refresh(view)
  local pet, pets = Pets.Main(), PetMgr.Instance
  if not pet then return self:Go() end
  view:Plain('Title', pet.name)
  view:Text('State', pet.state == Staying and T'Stays by its house' or T'Follows you')
  view:Text('Stay', pet.state == Staying and T'Follow me' or T'Stay')
  view:Show('Stay', Pets.IsAtHome())
  self:ShowCarrier(view, {
    store = Store, packOperation = Pack, cellOperation = Bowl, eats = eats, lacks = T'The bowl is empty: click food in your bag', full = T('%s has had enough', pet.name), model = Pets.ModelOf(pet.petId),
    level = pet.hunger, most = pet:getMaxHungry(0), cell = pets.BowlItem, pack = pets.PackItems, weight = pet:getTotalWeight(),
  })
end

return M
