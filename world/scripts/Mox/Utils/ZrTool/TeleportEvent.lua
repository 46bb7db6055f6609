-- Takes the hero elsewhere in a puff of smoke.
local Event = require 'Mox/Utils/ZrTool/Event'

local Smoke = 53740008

return Event.Define(function(d, tool, event)
  local goal = Event.Place(d.Position)
  tool:PlayEffect(Smoke, Event.Hero().LocalPosition)
  tool:StartTeleport(event, goal, d.PlayerSkillState, d.isHideUI, d.isResetUI, d.startFacing, d.facing, d.cameraAni,
    d.resetCameraTweenTime, d.cameraMoveTime, d.playerDelayTime)
  local arrives = Engine.Clock.Time + (d.PlayerSkillState < 1 and d.cameraMoveTime + d.playerDelayTime or 0)
  Event.HoldHero(function() return Engine.Clock.Time < arrives end)
  tool:PlayEffect(Smoke, goal.Position)
  -- The tool puts him there in this frame or the next.
  coroutine.yield()
  Event.BringPet()
end)
