-- Makes somebody say the first line of a row of the table Chat: the NPC or enemy that the row names as TargetId, or else the hero.
local Say = require('Mox/GUI/Engine/View').Say

local function speaker(id)
  if id == 0 then return Event.Hero() end
  return Mox.Utils.LuaUtils.GetNpc(id) or Data:GetEnemyByCfgId(id)
end

return Event.Define(function(data)
  local unit = speaker(data.TargetId)
  if unit and unit.hudController then unit.hudController:ShowChat(Say(Config.Chat[data.ChatId].Content[1]), data.Time) end
end)
