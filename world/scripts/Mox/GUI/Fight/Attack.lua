-- The attack button. The client strikes while it is held, and once for a press.
local Events = require 'Mox/Generated/EventConstants'
local Data, Fight = Mox.Engine.GameDataMgr.Instance, Mox.Engine.FightManager

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Hold('', Fight.HoldAttack)
  self:On(Events.MESSAGE_HERO_EQUIP_UPDATE)
end

-- Another weapon has another reach.
function M:Refresh()
  local me = Data.myPlayerUnit
  if me and not me.IsDead then Fight.InitNormalSkillProjector() end
end

return M
