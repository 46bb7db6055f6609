-- Takes the hero to another place in a puff of smoke. Before that, he performs the skill "PlayerSkillState".
local Smoke = 53740008

local function perform(skill)
  local hero = Event.Hero()
  hero.State:StopAllAction(0.1)
  Mox.Engine.FightManager.ClientCastSkill(hero.Pid, skill, hero.LocalEulerAngles, hero.LocalPosition, false, false, 0, false, true)
  -- He has to be out of sight before the action ends, or he is seen back on the ground.
  Event.Wait(Config.Skill[skill].ActionTime - 0.1)
end

return Event.Define(function(d, tool, event)
  local goal = Event.Place(d.Position)
  if d.PlayerSkillState > 0 then perform(d.PlayerSkillState) end
  if Event.Hero().IsDead then return end
  tool:PlayEffect(Smoke, Event.Hero().LocalPosition)
  -- The skill isn't passed on, or the client would move the hero there at once. He should be out of sight while the camera moves.
  tool:StartTeleport(event, goal, 0, d.isHideUI, d.isResetUI, d.startFacing, d.facing, d.cameraAni,
    d.resetCameraTweenTime, d.cameraMoveTime, d.playerDelayTime)
  local arrives = Engine.Clock.Time + d.cameraMoveTime + d.playerDelayTime
  Event.HoldHero(function() return Engine.Clock.Time < arrives end)
  tool:PlayEffect(Smoke, goal.Position)
  -- The client moves the hero in this frame or the next one.
  coroutine.yield()
  Event.BringPet()
end)
