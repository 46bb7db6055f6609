-- While the hero is close to death, the edges of the screen pulse.
local HeroMgr = Mox.Manager.HeroMgr

local Low = 0.2

local function throb(on)
  local edges = Data.CameraEffectController and Data.CameraEffectController.cameraTextrueEffect
  if not edges or not on and not edges.BloodEnable then return end
  edges.BloodEnable, edges.Enabled = on, on or edges.hurtEnable
end

local function look()
  local hero = HeroMgr.Instance.MainHero
  throb(hero ~= nil and Data.CurrentRaidId ~= Ids.Raid.World and not Data.IsLeaveScene and hero.hp > 0 and hero.hp < Low * hero.hpMax)
end

require('Mox/Manager/PlaceChange').Clears(function() throb(false) end)

for _, event in ipairs { Events.PLAYER_HP_CHANGE, Events.PLAYER_INFO_CHANGE, Events.MESSAGE_ON_CLOSE_LOADING } do
  Messages.AddMessageListener(event, look)
end
