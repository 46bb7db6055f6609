-- Makes somebody say the first line of a row of the table Chat: the NPC or enemy that the row names as TargetId, or else the hero. From a row with
-- "Random" the hero chooses himself, as whenever he remarks on what happens, and not too often.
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
