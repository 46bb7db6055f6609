-- Lets the player name his pet; if the field is empty, the pet gets the suggested name. The window may be opened with the panel that should follow it.
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local Pets = require 'Mox/Manager/Pets'

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  self.field = view:Field('Field', 'Give')
  view:Click('Give', function()
    Mox.Manager.PetMgr.Instance:SendChangeNameMessage(0, self.field.Value:find('%S') and self.field.Value or T'Biscuit')
    self:Close()
    if self.next then PanelMgr.CheckShow(self.next) end
  end)
end

function M:Open(next)
  self.next = next
  local pet = Pets.Main()
  self.view:Icon('Looks', Pets.ModelOf(pet.petId))
  self.name, self.field.Value = pet.name, pet.name
  self.field.IsSelected = true
end

function M:Update() self:Yields(self.field.Value == self.name) end

return M
