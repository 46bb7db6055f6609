-- The hero's health and food, shown beside a window that hides those on the HUD, so that he doesn't die unnoticed.
local AtHand = require 'Mox/GUI/Hud/AtHand'
local Items = require 'Mox/GUI/Items'

local M = require('Mox/GUI/Engine/Piece').Define(AtHand)

function M:Build(view)
  self:OfferFood(view)
  self:On(Events.PLAYER_HP_CHANGE, Events.PLAYER_INFO_CHANGE, Events.MESSAGE_HERO_EQUIP_UPDATE, Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.MESSAGE_CD_ITEM_FINISH_AFTER)
end

local windows = {}   -- the panels that show such a plate, or are still fading out

function M:OnShow()
  windows[self.view.go.transform.parent.gameObject:GetComponent(typeof(Engine.Panel))] = true
  self:Refresh(self.view)
end

-- Call this in every frame for anything in the same corner of the HUD or the map:
-- it fades out as a window fades in, so that the player always sees his health.
function M.Cover(view, path)
  local alpha = 1
  for window in pairs(windows) do
    if Engine.Life.Alive(window) and window.ActiveAndEnabled then alpha = alpha - window.Alpha else windows[window] = nil end
  end
  local widget = view:Component(path, Engine.Widget)
  alpha = math.max(0, alpha)
  if widget.Alpha ~= alpha then widget.Alpha = alpha end
end

function M:Refresh(view)
  local hero = Items.Hero()
  if not hero then return end
  view:Bar('Health/Bar', hero.hpMax > 0 and hero.hp / hero.hpMax or 0)
  view:Text('Health/Number', hero.hp .. ' / ' .. hero.hpMax)
  view:Text('Hunger/Number', hero.hunger)
  view:Text('Thirst/Number', hero.thirst)
  self:ShowFood(view)
end

return M
