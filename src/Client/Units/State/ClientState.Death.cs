namespace Mox.Units;

// Dying and coming back.
public partial class ClientState
{
    /// <param name="now">The body lies at once, without falling.</param>
    public void EnterDead(bool now)
    {
        Unit.IsDead = true;
        Unit.ClearSkillStateEffect();
        var game = GameDataMgr.Instance;
        if (IsMe)
        {
            GuiUtils.RefreshBattleState();
            FightManager.SetNormalSkillProjectorState(false);
            game.autoGetUnitListB.Clear();
        }
        if (IsMe || game.autoskillaimid == Unit.Pid) game.autoskillaimid = 0;
        if (Unit.ClientData.Type is EntityType.Enemy or EntityType.Robot) FightManager.ChangeUnitDestroyMaterialColor(Unit);
        Unit.TellHud("OnUnitDead");
        Unit.TellHud("ShowHp", false);
        Unit.TellHud("ShowResist", false);
        // One killed in the air falls where he lands: the motor calls this again.
        if (Unit.Motor.MoveData == null) Fall(now);
        if (IsMe) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        if (Unit.ClientData.Type == EntityType.Enemy && !Unit.isBoss) Unit.ActiveShadowPlane(false);
    }

    void Fall(bool now)
    {
        // The motor of the dead refuses to be cleared, so stages that have not begun are cancelled here.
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

    /// <summary>A body no longer breathes or turns; only the death action goes on.</summary>
    void PlayDeath(bool now)
    {
        var control = Unit.AnimationControl;
        control.CheckClientIdleHurtAction(false);
        if (!IsMe) control.SetEnable(false);
        if (Unit.ModelCfg is { DeadAction: not 0 and var death })
        {
            // One who was killed in the air is in the middle of it.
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
        // First, since the dead keep their forced move.
        Unit.IsDead = false;
        Unit.ForgetDeath();
        if (Unit is PlayerUnit or EnemyUnit) Unit.CanBeLocked = true;
        StopSkillMove();
        if (Unit.ModelCfg is { DeadAction: not 0 and var death }) Unit.AnimationControl.StopActionForce(death);
        if (IsMe && !isInitUnit) FightManager.InitNormalSkillProjector();
        if (IsMe) GameDataMgr.Instance.autoskillaimid = 0;
        Unit.SetAnimationState(true);
        Unit.CheckHitCollider(true, false);
    }
}
