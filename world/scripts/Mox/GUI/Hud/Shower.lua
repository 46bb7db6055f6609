-- If the hero is already clean, asks the player whether he still wants to pay for a shower.
local MessageBox = require 'Mox/GUI/Panel/MessageBox'

local Shower = 4106

local M = {}

function M.Ask(shower)
  shower = shower or Mox.Manager.FurnitureMgr.Instance:GetFurnitureByItemId(Shower)
  if shower then MessageBox.Ask(T'Shower', T'You\'re already clean. Wash anyway?', T'Wash', function() shower:DoFunction() end) end
end

return M
