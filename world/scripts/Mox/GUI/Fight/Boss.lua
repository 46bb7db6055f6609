-- The name and health of a boss who is nearby, or who is the current target from farther away.
local Near = 11   -- metres

local M = require('Mox/GUI/Engine/Piece').Define()
local bosses = {}

require('Mox/Manager/PlaceChange').Clears(function() bosses = {} end)

function M.Note(pid) bosses[#bosses + 1] = pid end

-- The boss whose bar shows, if any. It replaces the bar of the current target.
function M.Shown()
  local hero = Data.myPlayerUnit
  for _, pid in ipairs(hero and bosses or {}) do
    local unit = Data:GetPlayerUnit(pid)
    if unit and not unit.IsDead and (pid == Data.AutoCheckLockUnitId or Engine.Vector3.Distance(unit.LocalPosition, hero.LocalPosition) < Near) then return unit end
  end
end

-- GATHER_TICK comes once a second, ENEMY_HP_CHANGE whenever the current target is hit.
function M:Build() self:On(Events.GATHER_TICK, Events.ENEMY_HP_CHANGE) end

function M:Refresh(view)
  local unit = M.Shown()
  view:Show('', unit)
  if not unit then return end
  local data = unit.ClientData
  view:Text('Name', data.Name)
  view:Bar('Bar', data.MaxHp > 0 and data.Hp / data.MaxHp or 0, math.ceil(data.Hp))
end

return M
