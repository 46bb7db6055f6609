-- Name and health of a boss who is near, or whom the hero has locked from afar.
local Near = 11   -- metres

local M = require('Mox/GUI/Engine/Piece').Define()
local bosses = {}

require('Mox/Manager/PlaceChange').Clears(function() bosses = {} end)

function M.Note(pid) bosses[#bosses + 1] = pid end

local function nearest()
  local hero = Data.myPlayerUnit
  for _, pid in ipairs(hero and bosses or {}) do
    local unit = Data:GetPlayerUnit(pid)
    if unit and not unit.IsDead and (pid == Data.AutoCheckLockUnitId or Engine.Vector3.Distance(unit.LocalPosition, hero.LocalPosition) < Near) then return unit end
  end
end

-- Whether the bar shows this unit, so that nothing else has to name it.
function M.Shows(pid)
  local unit = nearest()
  return unit and unit.Pid == pid
end

-- The tick comes once a second, the other event at each blow upon whom the hero has locked.
function M:Build() self:On(Events.GATHER_TICK, Events.ENEMY_HP_CHANGE) end

function M:Refresh(view)
  local unit = nearest()
  view:Show('', unit)
  if not unit then return end
  local data = unit.ClientData
  view:Text('Name', data.Name)
  view:Bar('Bar', data.MaxHp > 0 and data.Hp / data.MaxHp or 0, math.ceil(data.Hp))
end

return M
