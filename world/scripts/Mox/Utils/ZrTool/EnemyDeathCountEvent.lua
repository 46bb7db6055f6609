-- Waits until enough enemies have died, or none is left. Then it switches on its child room and enters it.
local Stage = Mox.Share.TriggerManager
local Arrival = 1   -- seconds until the enemies of a newly loaded scene have appeared

local function count(fallen)
  local units, living = Data.playerUnits:GetUnits(), 0
  for i = 0, units.Count - 1 do
    local unit = units[i]
    if unit.ClientData.Type == Jq.Game.EntityType.Enemy then
      if not unit.IsDead then living = living + 1
      elseif not fallen[unit.Pid] then
        fallen[unit.Pid] = true
        fallen.count = fallen.count + 1
      end
    end
  end
  Stage.Instance.deadEnemyCount = fallen.count
  return living
end

return Event.Define(function(data, _, event)
  local fallen = { count = 0 }
  Event.Wait(Arrival)
  while count(fallen) > 0 and fallen.count < data.DeathCount do Event.Wait(0.2) end
  local cleared = event.transform:GetChild(0).gameObject
  cleared:SetActive(true)
  cleared:GetComponent(typeof(Mox.Share.SceneRoom)):EnterRoom()
end, 'leads')
