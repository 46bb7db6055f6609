-- The hero's level and experience, his health, hunger and thirst.
local Vitals = require 'Mox/GUI/Hud/Vitals'
local HeroMgr = Mox.Manager.HeroMgr

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build() self:On(Events.PLAYER_HP_CHANGE, Events.PLAYER_INFO_CHANGE, Events.MESSAGE_HERO_EQUIP_UPDATE) end

function M:Refresh(view)
  local profile = Data.myProfile
  local hero = profile and HeroMgr.Instance:GetHero(profile.mainHeroId)
  if not hero then return end
  local function gauge(name, value, max, text)
    view:Bar(name .. '/Bar', max > 0 and value / max or 0)
    view:Text(name .. '/Number', text or value)
  end
  gauge('Health', hero.hp, hero.hpMax, hero.hp .. ' / ' .. hero.hpMax)
  gauge('Hunger', hero.hunger, hero.hungerMax)
  gauge('Thirst', hero.thirst, hero.thirstMax)
  view:Text('Level', hero.level)
  local ring, share = view:Component('Badge/Experience', Engine.Sprite), hero:GetExpRate()
  -- At a new level, the ring of experience starts again at 0.
  if share < ring.FillAmount then ring.FillAmount = 0 end
  Engine.TweenFill.Begin(ring.gameObject, 0.5, share)
end

function M:Update() Vitals.Cover(self.view, '') end

return M
