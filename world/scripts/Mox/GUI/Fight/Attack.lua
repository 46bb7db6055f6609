-- The attack button. The hero strikes once when the player presses it, and goes on while the player holds it.
local Fight = Mox.Engine.FightManager

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  view:Hold('', Fight.HoldAttack)
  -- A player who holds the key when he sees his hero again, as after a look at the map, strikes at once.
  self:Listen(Events.MESSAGE_ON_CLOSE_LOADING, function()
    if Data.CurrentRaidId ~= Ids.Raid.World then view:Component('', Engine.KeyTwin):GoOn() end
  end)
  self:On(Events.MESSAGE_HERO_EQUIP_UPDATE)
end

-- Another weapon may reach farther, so the ring for its reach is renewed.
function M:Refresh()
  local me = Data.myPlayerUnit
  if me and not me.IsDead then Fight.InitNormalSkillProjector() end
end

return M
