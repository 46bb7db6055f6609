namespace Mox.Units;

public partial class ClientState
{
    /// <param name="now">Whether the body lies on the ground at once, without being seen to fall.</param>
    public void EnterDead(bool now)
    {
        Unit.IsDead = true;
        Unit.ClearSkillStateEffect();
        UnitLooks.MakeOpaque(Unit);
        if (IsMe)
        {
            GuiUtils.RefreshBattleState();
            FightManager.SetNormalSkillProjectorState(false);
            Data.autoGetUnitListB.Clear();
        }
        if (IsMe || CurrentTarget.Aim == Unit.Pid) CurrentTarget.Aim = 0;
        if (Unit.ClientData.Type is EntityType.Enemy or EntityType.Robot) FightManager.ChangeUnitDestroyMaterialColor(Unit);
        Unit.TellHud("OnUnitDead");
        Unit.TellHud("ShowHp", false);
        Unit.TellHud("ShowResist", false);
        // A unit that was killed in the air doesn't fall until it has landed: the motor calls this method again then.
        if (Unit.Motor.MoveData == null) Fall(now);
        if (IsMe)
        {
            // A camera flight shows the HUD again when it ends, so it has to end before the death panel opens.
            Data.cameraManager?.EndFlight();
            GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        }
        if (Unit.ClientData.Type == EntityType.Enemy && !Unit.isBoss) Unit.ActiveShadowPlane(false);
    }

    void Fall(bool now)
    {
        // A push may have later stages, which wait on timers and would still move the dead body.
        Unit.ClearAllMoveDelay();
        Unit.EndHurt();
        Unit.CancelActionState(0, false, false, false);
        Unit.ClearEnemyActionGroupDelay();
        if (IsMe) GUI.TouchPickMgr.Instance.CheckUnholdSkill(false);
        PlayDeath(now);
        Unit.CheckHitCollider(false, false);
        Unit.StandFree();
        FightManager.UnitDeadEffect(Unit);
    }

    /// <summary>Plays the death action and stops all others, since a dead body doesn't breathe or turn.</summary>
    void PlayDeath(bool now)
    {
        var control = Unit.AnimationControl;
        control.CheckClientIdleHurtAction(false);
        if (!IsMe) control.SetEnable(false);
        if (Unit.ModelCfg is { DeadAction: not 0 and var death })
        {
            // FightManager.NormalDie may have shown the death already. It isn't played a second time.
            if (!IsMe && !Unit.deathShown) control.StopAll();
            if (!Unit.deathShown) control.FadeIn(death);
            if (now) control.SetTime(death, control.GetAnimationTime(death));
        }
        control.SetOnlyUpBodyRotation(false);
        control.StopSound();
    }

    public void LeaveDead(bool isInitUnit)
    {
        UnitScaleEffectBehaviour.TakeOff(Unit);
        Unit.TellHud("OnUnitLeaveDead");
        // The unit must count as alive before its forced move ends below, since ending the move of a dead unit does nothing.
        Unit.IsDead = false;
        Unit.ForgetDeath();
        if (Unit is PlayerUnit or EnemyUnit) Unit.CanBeLocked = true;
        StopSkillMove();
        if (Unit.ModelCfg is { DeadAction: not 0 and var death }) Unit.AnimationControl.StopActionForce(death);
        if (IsMe && !isInitUnit) FightManager.InitNormalSkillProjector();
        if (IsMe) CurrentTarget.Aim = 0;
        Unit.SetAnimationState(true);
        Unit.CheckHitCollider(true, false);
    }
}
