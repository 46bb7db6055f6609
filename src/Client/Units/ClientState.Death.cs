namespace Mox.Units;

// Dying and coming back.
public partial class ClientState
{
    /// <summary>With now set, the body lies at once. One killed in the air gets the rest of it where he lands.</summary>
    public void EnterDead(bool now)
    {
        Unit.IsDead = true;
        // TODO BaseUnit.ClearSkillStateEffect
        var game = GameDataMgr.Instance;
        if (IsMe) game.autoGetUnitListB.Clear();
        if (IsMe || game.autoskillaimid == Unit.Pid) game.autoskillaimid = 0;
        Hud("OnUnitDead");
        Hud("ShowHp", false);
        Hud("ShowResist", false);
        if (Unit.Motor.MoveData != null) return;

        StopSkillMove();
        // TODO BaseUnit.CancelActionState
        Unit.ClearSkillState(false);
        Unit.ClearHurtState();
        Unit.ClearEnemyActionGroupDelay();
        PlayDeath(now);
        Unit.CheckHitCollider(false, false);
        Unit.StandFree();
        // TODO FightManager.DeadEffect
        if (IsMe) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
    }

    /// <summary>A body no longer breathes or turns; only the death action goes on.</summary>
    void PlayDeath(bool now)
    {
        var control = Unit.AnimationControl;
        control.CheckClientIdleHurtAction(false);
        if (!IsMe) control.SetEnable(false);
        if (Unit.ModelCfg is { DeadAction: not 0 and var death })
        {
            if (!IsMe) control.StopAll();
            control.Play(death, false, 0.1f, false, false);
            if (now) control.SetTime(death, control.GetAnimationTime(death));
        }
        control.SetOnlyUpBodyRotation(false);
        control.StopSound();
    }

    public void LeaveDead(bool isInitUnit)
    {
        Hud("OnUnitLeaveDead");
        // Before the move ends: the dead keep theirs.
        Unit.IsDead = false;
        StopSkillMove();
        if (Unit.ModelCfg is { DeadAction: not 0 and var death }) Unit.AnimationControl.StopActionForce(death);
        Unit.SetAnimationState(true);
        if (IsMe) GameDataMgr.Instance.autoskillaimid = 0;
        Unit.CheckHitCollider(true, false);
    }

    void Hud(string function, params object?[] args)
    {
        if (Unit.hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf(function, hud, args);
    }
}
