-- The place where the spirits of the hero's cards live. He meets the spirit of each card in his bag there.
local Free = 53716102   -- the effect of a light that marks a free place for another spirit

local M = {}

-- Lists the spirits; called before the client puts them into their places.
function M.Call()
  local spirits = Data.myPlayerInfo.InfoSpirit.Spirits
  spirits:Clear()
  for _, card in ipairs(require('Mox/Manager/Cards').ALL) do
    if Config.Ling[card] then
      local spirit = Jq.Game.SpiritInfo.New()
      spirit.SpiritInstanceId, spirit.SpiritTemplateId = card, card
      spirit.SpiritState = require('Mox/GUI/Items').Count(card) > 0 and Jq.Game.SpiritState.Guard or Jq.Game.SpiritState.Normal
      spirits:Add(spirit)
    end
  end
end

-- Called by the client with the places that have no spirit.
function M.AddNoUseLingPosition(marks)
  for i = 0, marks.Count - 1 do Mox.Engine.EffectMgr.Instance:PlayEffects(Free, marks[i].transform.Position) end
end

return M
