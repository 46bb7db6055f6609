-- Opens the recipes. The button has a dot while the player could learn one.
local HeroMgr = Mox.Manager.HeroMgr

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build() self:On(Events.PLAYER_BLUEPRINTS_CHANGE, Events.BC_MESSAGE_BLUE_OPERATION_CALLBACK, Events.PLAYER_INFO_CHANGE) end

function M:Refresh(view)
  local entries, hero, canLearn = HeroMgr.Instance.BluePrintList, HeroMgr.Instance.MainHero, false
  for i = 0, #entries - 1 do
    local recipe = Config.Blueprint[entries[i].m_ItemID]
    canLearn = canLearn or not entries[i].m_IsUnocaked and hero.level >= recipe.UnlockNum and Data.myProfile.bluePrintPoint >= recipe.Points
  end
  view:Show('Dot', canLearn)
end

return M
