namespace JqClient.Actions;

// What a unit does by itself: it varies its idle pose and its walk now and then, and flinches when it is hit.
public partial class UnitAnimation
{
    const float VariationFadeOut = 0.2f, FlinchTime = 0.03f;

    /// <summary>How many seconds the unit waits before it varies its pose or walk again.</summary>
    protected float randomActionDelay;
    protected readonly uint[] RandomIdleHurtActionList = [ActionTypes.Flinch, ActionTypes.SecondFlinch, ActionTypes.ThirdFlinch];
    protected uint playClientIdleAction, playClientMoveAction, playClientIdleHurtAction;
    protected bool clientIdleWait, clientMoveWait;

    TimedLock checkClientMove, waitClientMove, checkClientIdle, idleHurt, upBodyRotation;
    readonly TimerSlot idleTimer = new(), idleHurtTimer = new();

    // The seconds left of each wait. Setting a value can only prolong a wait.
    public float CheckClientMoveActionTime { get => checkClientMove.Left; set => checkClientMove.Extend(value); }
    public float WaitClientMoveActionTime { get => waitClientMove.Left; set => waitClientMove.Extend(value); }
    public float CheckClientIdleActionTime { get => checkClientIdle.Left; set => checkClientIdle.Extend(value); }
    protected float IdleHurtActionTime { get => idleHurt.Left; set => idleHurt.Extend(value); }
    public float UpBodyRotationTime { get => upBodyRotation.Left; set => upBodyRotation.Extend(value); }

    public void ClearCheckClientMoveActionTime() => checkClientMove.Clear();
    protected void ClearIdleHurtActionTime() => idleHurt.Clear();

    public void ClearCheckClientIdleActionTime()
    {
        checkClientIdle.Clear();
        idleTimer.Cancel();
    }

    public virtual bool CheckCanDoIdleAction() =>
        speed <= 0 && !HasSkillAction && !Unit.IsRideOn && !Unit.IsDead
        && !state!.InHurt() && !state.InSkill() && state.CanMove(false) && state.ActionGroupId != ActionGroups.Sneak;

    bool HasSkillAction => state!.BaseActionStateData != null;

    public void CheckClientIdleAction()
    {
        if (!CheckCanDoIdleAction())
        {
            if (playClientIdleAction != 0)
            {
                Stop(playClientIdleAction, false);
                ClearCheckClientIdleActionTime();
                playClientIdleAction = 0;
            }
            clientIdleWait = false;
            return;
        }
        if (checkClientIdle.Running || Unit.ModelCfg?.IdleRandomAction is not { Length: > 0 } actions) return;
        if (!clientIdleWait)
        {
            clientIdleWait = true;
            CheckClientIdleActionTime = randomActionDelay;
            return;
        }
        var action = playClientIdleAction = actions[Dice.ForLooks.Next(actions.Length)];
        CrossFade(action, QuickFade, false);
        var time = GetAnimationTime(action);
        CheckClientIdleActionTime = time + randomActionDelay;
        if (time > 0) FadeOutLater(idleTimer, Math.Max(0, time - VariationFadeOut), action, VariationFadeOut);
    }

    /// <summary>A separate method, since its callers run in every frame, and would otherwise allocate the lambda each time.</summary>
    void FadeOutLater(TimerSlot timer, float seconds, uint action, float fade) => timer.Start(seconds, () => FadeOut(action, fade, false));

    public void CheckClientMoveAction()
    {
        if (speed <= 0 || HasSkillAction || Unit.IsRideOn)
        {
            if (playClientMoveAction == 0) return;
            // A dog that stops in the middle of a hop comes down. A skill plays on the same layer, which must not fade then.
            if (HasSkillAction) Stop(playClientMoveAction, false);
            else FadeOut(playClientMoveAction, QuickFade, false);
            ClearCheckClientMoveActionTime();
            playClientMoveAction = 0;
            clientMoveWait = false;
            return;
        }
        if (checkClientMove.Running || Unit.ModelCfg?.RunRandomAction is not { Length: > 0 } actions) return;
        if (!clientMoveWait)
        {
            clientMoveWait = true;
            CheckClientMoveActionTime = randomActionDelay;
            return;
        }
        playClientMoveAction = actions[Dice.ForLooks.Next(actions.Length)];
        CrossFade(playClientMoveAction, QuickFade, false);
        CheckClientMoveActionTime = GetAnimationTime(playClientMoveAction) + randomActionDelay;
    }

    /// <param name="play">True when the unit has just been hit without being stunned.</param>
    public void CheckClientIdleHurtAction(bool play)
    {
        if (Unit.IsDead)
        {
            ClearFlinch();
            return;
        }
        if (!play || idleHurt.Running || Unit.IsRideOn) return;
        ClearFlinch();
        var action = playClientIdleHurtAction = RandomIdleHurtActionList[Dice.Shared.Next(2)];
        Play(action, false);
        CheckSelectActionOnlyBone(action);
        IdleHurtActionTime = randomActionDelay + FlinchTime;
        state!.PauseIdleActionTime = FlinchTime;
        FadeOutLater(idleHurtTimer, FlinchTime, action, UsualFade);
    }

    void ClearFlinch()
    {
        idleHurtTimer.Cancel();
        if (playClientIdleHurtAction != 0) Stop(playClientIdleHurtAction, false);
        playClientIdleHurtAction = 0;
        ClearIdleHurtActionTime();
    }

    /// <summary>A flinch moves the whole body of a standing unit. If the unit is moving, its legs go on walking.</summary>
    public void CheckSelectActionOnlyBone(uint action) => AddOrRemoveOnlyBone(!state!.IsMove, action);
}
