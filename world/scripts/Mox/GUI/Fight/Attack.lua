-- The attack button. Pressing it makes the hero attack once; while the player holds it, the hero keeps attacking.
local Fight = Mox.Engine.FightManager

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Hold('', Fight.HoldAttack)
  -- If the player is already holding the key when the loading screen closes, for example after a look at the map, the hero attacks at once.
  self:Listen(Events.MESSAGE_ON_CLOSE_LOADING, function()
    if Data.CurrentRaidId ~= Ids.Raid.World then view:Component('', Engine.KeyTwin):GoOn() end
  end)
  self:On(Events.MESSAGE_HERO_EQUIP_UPDATE)
end

-- Another weapon may have a different reach, so the ring that shows it is redrawn.
function M:Refresh()
  local me = Data.myPlayerUnit
  if me and not me.IsDead then Fight.InitNormalSkillProjector() end
end

return M
