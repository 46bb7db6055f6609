-- The buttons of skills and cards. A skill that has to be aimed shows its marker while the player holds its button, and is cast when he releases it.
local Fight = Mox.Engine.FightManager
local Cards = require 'Mox/Manager/Cards'
local Draughts = require 'Mox/Manager/Draughts'
local Items = require 'Mox/GUI/Items'
local View = require 'Mox/GUI/Engine/View'

local SKILLS = { 51940018, 51940019, 51940004 }
local SIGNS = { [51940018] = 'Fire', [51940019] = 'Frost', [51940004] = 'Boot', [51940038] = 'Howl', [51940039] = 'Paw' }
local NOBODY = '3500001'

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  self.slots = {}
  for _, id in ipairs(SKILLS) do self:AddSlot(id) end
  for _, card in ipairs(Cards.ALL) do self:AddSlot(Config.Ling[card] and Config.Ling[card].SkillID or 0, card) end
  view:Click('NextTarget', M.NextTarget)
  view:Component('NextTarget', Mox.GUI.MayRefuse).Refuses = function() return not Fight.HasNextTarget and M.TellOfNobody() end
  self:On(Events.MESSAGE_RESET_COMMON_BAG_CELL, Events.MESSAGE_ON_CLOSE_LOADING)
end

-- The tables may lack a skill. Then its button doesn't show.
local function fill(slot, id)
  slot.id, slot.row = id, Config.Skill[id]
  slot.rest = slot.row and Jq.ConfigGen.SkillConfig.GetConfig(id).Rest
end

function M:AddSlot(id, card)
  local key = #self.slots + 1
  local slot = { key = key, card = card, path = 'Skill' .. key }
  fill(slot, id)
  self.slots[key] = slot
  self.view:Component(slot.path, Mox.GUI.MayRefuse).Refuses = function()
    if not slot.row then return true end
    if slot.shows and Data:IsSkillInCd(slot.id) then
      Items.Tell(T'Not ready yet')
      return true
    end
    if card then return Cards.Refuses(card) end
    return Fight.RefusesSkill(slot.id)
  end
  self.view:Hold(slot.path, function(down)
    if not slot.row then return end
    -- The whole interface has been hidden, so the player hasn't released the button himself, and nothing is cast.
    if not down and not self.view.go.ActiveInHierarchy then return Fight.CancelSelectSkill() end
    if card then Cards.Press(card, down) else self:Press(slot, down) end
  end)
end

-- In another shape the hero has that shape's skills. The first of them is his normal attack, which has no button here.
function M:TakeShape(shape)
  self.shape = shape
  Fight.CancelSelectSkill()
  for i, own in ipairs(SKILLS) do
    local slot, id = self.slots[i], shape and Config.Transformation[shape].SkillId[i + 1] or own
    fill(slot, id)
    -- If the skill is still cooling down, the next frame shows that.
    slot.rests, slot.seconds = slot.row and Data:IsSkillInCd(id), nil
    self.view:Sprite(slot.path .. '/Sign', SIGNS[id])
    self.view:Cooldown(slot.path, 0)
    self.view:Text(slot.path .. '/Label', '')
  end
  self:Refresh(self.view)
end

function M:Refresh(view)
  for _, slot in ipairs(self.slots) do
    slot.shows = slot.row ~= nil and (not slot.card or Cards.Has(slot.card))
    view:Show(slot.path, slot.shows)
    if slot.card then view:Component(slot.path .. '/Sign', Engine.Sprite).Alpha = Cards.Rest() and 0.35 or 1 end
  end
end

function M:Aim()
  self.aim = self.aim or Engine.Scenes.Find('Hud/SkillAim'):GetComponent(typeof(Mox.GUI.SkillAreaPanel))
  return self.aim
end

function M:Press(slot, down)
  local me = Data.myPlayerUnit
  if not down then return self:Aim():Release(slot.id) end
  if not me or me.IsDead or Data:IsSkillInCd(slot.id) then return end
  if slot.row.SelectAreaType ~= 0 then return self:Aim():Press(slot.id, self.view:Find(slot.path).transform.Position) end
  Fight.PressSkill(slot.id, slot.key)
end

-- Makes the next enemy the current target, for as long as he is near.
function M.NextTarget()
  local last = Data.MouseClickTargetId
  Data.MouseClickTargetId = 0
  Fight.GetChangeTarget()
  local chosen = Data:GetPlayerUnit(Data.MouseClickTargetId)
  if chosen then return Fight.CheckSelectUnit(chosen) end
  Data.MouseClickTargetId = last
  M.TellOfNobody()
end

function M.TellOfNobody()
  Items.Tell(View.Say(NOBODY))
  return true
end

-- The client's own cooldown of a skill only lasts as long as the cast. Once the cast has begun,
-- the full cooldown is set here, unless one was already running when the bar first appeared.
function M:Update()
  if Draughts.Shape() ~= self.shape then self:TakeShape(Draughts.Shape()) end
  for _, slot in ipairs(self.slots) do
    local left = slot.shows and math.max(0, Data:GetSkillCooldown(slot.id)) or 0
    if left > 0 and slot.rests == false then
      left = slot.rest
      Data:SyncSkillCd(slot.id, left)
    end
    if left > 0 or slot.rests then
      self.view:Cooldown(slot.path, left / slot.rest)
      local seconds = math.ceil(left)
      if seconds ~= slot.seconds then self.view:Text(slot.path .. '/Label', seconds > 0 and seconds or '') end
      slot.seconds = seconds
    end
    slot.rests = left > 0
  end
end

return M
