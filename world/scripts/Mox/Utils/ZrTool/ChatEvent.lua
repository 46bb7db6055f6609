-- Makes someone say the first line of a row of the table Chat: the NPC or enemy in the row's TargetId, or else the hero. If the row has "Random", the hero
-- chooses the line himself, and doesn't speak too often, as with his other remarks.
local Say = require('Mox/GUI/Engine/View').Say

local function speaker(id)
  if id == 0 then return Event.Hero() end
  return Mox.Utils.LuaUtils.GetNpc(id) or Data:GetEnemyByCfgId(id)
end

return Event.Define(function(data)
  local row, unit = Config.Chat[data.ChatId], speaker(data.TargetId)
  if data.TargetId == 0 and #row.Random > 0 then return Mox.Manager.HeroMgr.RemarkWhenSeen(row.Id) end
  if unit and unit.hudController then unit.hudController:ShowChat(Say(row.Content[1]), data.Time) end
end)
