-- The spirits of the hero's cards, in the place that is theirs: who has a card in his bag meets its spirit there.
local Free = 53716102   -- a light where another spirit could stand

local M = {}

-- Before the client looks who stands where.
function M.Call()
  local spirits = Mox.Engine.GameDataMgr.Instance.myPlayerInfo.InfoSpirit.Spirits
  spirits:Clear()
  for _, card in ipairs(require('Mox/Manager/Cards').ALL) do
    local spirit = Jq.Game.SpiritInfo.New()
    spirit.SpiritInstanceId, spirit.SpiritTemplateId = card, card
    spirit.SpiritState = require('Mox/GUI/Items').Count(card) > 0 and Jq.Game.SpiritState.Guard or Jq.Game.SpiritState.Normal
    spirits:Add(spirit)
  end
end

-- The client calls it with the marks on which nobody stands.
function M.AddNoUseLingPosition(marks)
  for i = 0, marks.Count - 1 do Mox.Engine.EffectMgr.Instance:PlayEffects(Free, marks[i].transform.Position) end
end

return M
