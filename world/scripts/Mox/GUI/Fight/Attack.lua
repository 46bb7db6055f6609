-- The attack button. While it is held the client swings; a press during a swing chains the next stroke.
local Events = require 'Mox/Generated/EventConstants'
local Data, Fight, Clock = Mox.Engine.GameDataMgr.Instance, Mox.Engine.FightManager, Engine.Clock

-- Seconds for which a press waits for the hero to be ready, so that none is lost to a swing that is just ending.
local PATIENCE = 0.22

local M = require('Mox/GUI/Engine/Piece').Define()

function M:Build(view)
  self.waitsUntil = 0
  view:Hold('', function(down)
    self.held = down
    if not down then return end
    Fight.PressAttack()
    self.waitsUntil = Clock.UnscaledTime + PATIENCE
    self.wasIdle = Data.myPlayerUnit and not Data.myPlayerUnit.State:InSkill()
  end)
  self:On(Events.MESSAGE_HERO_EQUIP_UPDATE)
end

-- Another weapon has another reach.
function M:Refresh()
  local me = Data.myPlayerUnit
  if me and not me.IsDead then Fight.InitNormalSkillProjector() end
end

-- The client knows whether the running stroke has a next one, and whether it is time for it.
local function chain(me)
  if not me.State:InSkill() or me.State:CanUseSKill() then return end
  local target = Data:GetPlayerUnit(Data.AutoCheckLockUnitId)
  if target and not target.IsDead and Fight.CheckInNormalSkillRange(target.LocalPosition, target.BodyRadius + 1) then
    Fight.CheckSkillState(0, me.State, target.LocalPosition, 0)
  end
end

function M:Update()
  -- A key that is still held goes on to the next foe, but only a new press begins a quarrel.
  local wants = (self.held or Clock.UnscaledTime < self.waitsUntil or Fight.GoesUp) and not Fight.SparesLocked
  local me = (wants or self.wanted) and Data.myPlayerUnit
  self.wanted = wants
  if not me then return end
  me.State.OpenNormalAttack = wants
  -- The press has got its stroke.
  if self.wasIdle and me.State:InSkill() then self.waitsUntil = 0 end
  if wants then chain(me)
  -- Else he would go on swinging at one who is out of reach.
  elseif Data.AutoFollowingUnitId ~= 0 then Data.AutoFollowingUnitId = 0 end
end

return M
