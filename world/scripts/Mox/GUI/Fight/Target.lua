-- Name and health of the locked unit. The client tells its id as a text, or 0 when there is none.
local Events = require 'Mox/Generated/EventConstants'
local Data = Mox.Engine.GameDataMgr.Instance

local M = require('Mox/GUI/Engine/Piece').Define()

local function show(view, pid)
  local unit = Data:GetPlayerUnit(pid)
  view:Show('', unit)
  if not unit then return end
  local data = unit.ClientData
  view:Plain('Name', data.Name or '')
  view:Bar('Life/Bar', data.MaxHp > 0 and data.Hp / data.MaxHp or 0)
  view:Text('Life/Number', math.ceil(data.Hp))
end

function M:Build(view)
  self:Listen(Events.ENEMY_HP_CHANGE, function(message) show(view, math.tointeger(tonumber(message.Body)) or 0) end)
end

function M:Refresh(view) show(view, Data.AutoCheckLockUnitId) end

return M
