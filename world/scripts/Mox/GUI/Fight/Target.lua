-- The name and health of the current target. The client sends the unit's id as text, or 0 when there is no target.
local Boss = require 'Mox/GUI/Fight/Boss'

local M = require('Mox/GUI/Engine/Piece').Define()

local FLYING = 2
local observed

-- If the current target is an enemy who shoots, a ring on the ground shows his range.
local function observe(unit)
  if unit == observed then return end
  if observed then observed:ShowObserveEffect(false) end
  local row = unit and unit.ClientData.Type == Jq.Game.EntityType.Enemy and Config.Enemy[unit.ClientData.SubType]
  local skill = row and Config.Skill[row.CommonAttack]
  observed = skill and skill.AttackType == FLYING and unit or nil
  if not observed then return end
  unit.observenormalAttackRange = skill.Range
  unit:ShowObserveEffect(true)
end

local function show(view, pid)
  local unit = Data:GetPlayerUnit(pid)
  observe(unit)
  view:Show('', unit and not Boss.Shown())
  if not unit then return end
  local data = unit.ClientData
  view:Plain('Name', data.Name or '')
  view:Bar('Life/Bar', data.MaxHp > 0 and data.Hp / data.MaxHp or 0)
  -- For another player's hero, this is the whole number from his record, as he sees it himself.
  view:Text('Life/Number', data.Type == Jq.Game.EntityType.Player and unit.userHeroData.hp or math.ceil(data.Hp))
  local color = Mox.Engine.Foes.IsAtPeace(unit) and 'friend' or 'foe'
  view:Color('Life/Sign', color)
  view:Color('Life/Bar/Fill', color)
end

function M:Build(view)
  self:Listen(Events.ENEMY_HP_CHANGE, function(message)
    self.pid = math.tointeger(tonumber(message.Body)) or 0
    show(view, self.pid)
  end)
  -- A boss's bar, which replaces this one, may appear or disappear at any tick.
  self:On(Events.GATHER_TICK)
end

function M:Refresh(view) show(view, self.pid or Data.AutoCheckLockUnitId) end

return M
