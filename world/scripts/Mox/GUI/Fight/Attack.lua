-- The attack button. The hero strikes once when the player presses it, and goes on while the player holds it.
local Fight = Mox.Engine.FightManager

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Hold('', Fight.HoldAttack)
  self:On(Events.MESSAGE_HERO_EQUIP_UPDATE)
end

-- Another weapon may reach farther, so the ring for its reach is renewed.
function M:Refresh()
  local me = Data.myPlayerUnit
  if me and not me.IsDead then Fight.InitNormalSkillProjector() end
end

return M
