namespace Mox.Units;

// Acts out a skill: its start, its end, and the skill that follows. A new cast always interrupts the current one.
public partial class BaseUnit : IDestructibleUnit
{
    const int CastFrameRate = 30;
    const float CastFadeOut = 0.2f, CancelFadeOut = 0.3f;
    /// <summary>
    /// With these values, <see cref="CancelActionState"/> interrupts only casts started by this client, or only those started by the server.
    /// </summary>
    const uint OnlyClientCasts = 1, OnlyServerCasts = 2;

    /// <summary>Whether the cast that is starting continues another one.</summary>
    bool isChaining;
    readonly TimerSlot backToOwnSpeed = new();

    /// <param name="isAttackTarget">Whether the attack will hit, which sounds different.</param>
    public virtual void CastActionState(CastActionStateData actionState, bool isAttackTarget)
    {
        var row = actionState.StateData;
        if (Data.printLog) LogUtils.Debug("CastActionState ", row.Id, actionState);
        if (row.NoMoveTime > 0)
        {
            State.NoMoveTime = 0.05f;
            State.PlayerEnterIdle();
        }
        CancelActionState(0, false, false, noclearSelectSkill: true);
        // While its model loads, the unit has no body to animate yet.
        if (actionState.NowActionId != 0 && CanUseRes)
        {
            AnimationControl.Play(actionState.NowActionId, controlSpeed: true, UnitAnimation.QuickFade, noCrossFade: false, isAttackTarget);
            if (State.IsMe) ShowWeaponTrail(actionState);
            PlayNextSteps(actionState);
        }
        var seconds = actionState.ActionTime + State.PauseAnimationTime;
        if (row.NoRotation) State.NoRotationTime = seconds;
        State.EnterSkill(actionState);
        AnimationControl.ClearAllPlayCallBack();
        if (row.PauseStartTime > 0) pauseActionDelay.Start(row.PauseStartTime, () => pauseDelayCallback(actionState.StateData));
        else if (row.PauseTime > 0) pauseDelayCallback(row);
        if (actionState.attackSpeed != 0) AddSkillPause(actionState.ActionTime, actionState.attackSpeed, true);
        ChangeView(actionState);

        // The frame clock is started last, since it ends a cast without frames within this call. A cast that follows another gets at least one frame;
        // otherwise skills that follow each other in a circle would call this method for ever.
        var frames = Math.Max((int)(seconds * CastFrameRate), isChaining ? 1 : 0);
        KeyEvent!.Play(frames, CastFrameRate, ActionStates.SkillChunk, actionState, ActionStates.SkillData);
    }

    /// <summary>Plays the remaining steps of the action, each when its time comes.</summary>
    void PlayNextSteps(CastActionStateData cast)
    {
        if (cast.HasNextStep) ActionListDelay.Start(cast.NowActionTime, () =>
        {
            if (State.ActionStateData != cast) return;
            AnimationControl.FadeOrStopAction(cast.NowActionId, CastFadeOut, true);
            cast.BeginNextStep();
            AnimationControl.Play(cast.NowActionId, controlSpeed: true, UnitAnimation.QuickFade, noCrossFade: false, isAttackTarget: false);
            PlayNextSteps(cast);
        });
    }

    public void pauseDelayCallback(object data)
    {
        if (data is JqClient.Config.BaseSkillStateConfigData { PauseTime: > 0 } row) AddSkillPause(row.PauseTime, row.PauseSpeed, false);
    }

    /// <summary>Changes the speed of the cast for a while.</summary>
    /// <param name="addTime">Whether the cast ends later because it is slowed down.</param>
    public void AddSkillPause(float time, float speed, bool addTime)
    {
        if (KeyEvent == null) return;
        if (addTime) KeyEvent.GetChunk(ActionStates.SkillChunk)?.Prolong((1 - speed) * time);
        PauseAction(time, speed);
        // If a cast has its own speed, nothing else restores it after a pause. Without this timer, a hit that pauses the cast would stop it for good.
        if (State.ActionStateData is { attackSpeed: not 0 } cast && speed != cast.attackSpeed) backToOwnSpeed.Start(time, () => Resume(cast));
    }

    void Resume(CastActionStateData cast)
    {
        if (KeyEvent?.GetChunk(ActionStates.SkillChunk) is { } chunk)
            PauseAction(Math.Max(chunk.duration - chunk.deltaTime, chunk.frameTime), cast.attackSpeed);
    }

    void play_OnKeyFrame(object sender, AnimationKeyEvent evt)
    {
        if (evt.DataType != ActionStates.SkillData) return;
        State.TriggerIndex = evt.FrameIndex;
        if (State.CacheActionState is not (not 0 and var next) || evt.FrameIndex < State.CacheActionStateTriggerIndex) return;
        State.CacheActionState = 0;
        PlayNextActionState(next, Pid, State.ActionStateData?.HotKey ?? 0, false);
    }

    void FinishCast(CastActionStateData cast)
    {
        var queued = State.CacheActionStateTriggerIndex != 0 ? State.CacheActionState : 0;
        EndCast(cast, CastFadeOut, timeOver: true);
        setSkillEnableCollider(cast.StateData.ColliderAfterSkill);
        ClearActionEffect();
        FightManager.CheckSkillEffectComplete(Pid);
        if (cast.afterUserEulerAngles is { } angles) SetFacing(angles);
        if (State.IsMe && cast.parkourPosition != Vector3.Zero) Teleport(cast);
        AnimationControl.SetClientIdleAndMoveActionTime(1);

        if (queued != 0) PlayNextActionState(queued, Pid, cast.HotKey, cast.UseClientPlay);
        // If the player is steering his hero, the hero isn't held back for an attack that would follow by itself.
        else if (!(State.IsMe && Doing.IsSteered) && Array.Find(cast.StateData.NextSkillId ?? [], id => FightManager.CheckRequireSkill(id, false)) is not 0 and var next)
            PlayNextActionState(next, cast.CasterId, cast.HotKey, cast.UseClientPlay);
        if (cast.vehicleOnAfterActionOver && MountUnit is BaseUnit mount) SitDownOn(mount);
    }

    void Teleport(CastActionStateData cast)
    {
        LogUtils.Debug("AskTeleportToPos", cast.parkourPosition);
        State.StopAllAction(0.1f);
        LocalPosition = cast.parkourPosition;
        cast.parkourPosition = Vector3.Zero;
    }

    void EndCast(CastActionStateData cast, float fade, bool timeOver)
    {
        if (cast.StateData.ColliderOnSkill != 0) ResetSkillEnableCollider();
        if (cast.NowActionId != 0) AnimationControl.FadeOrStopAction(cast.NowActionId, fade, timeOver);
        RestoreView(cast, timeOver);
        backToOwnSpeed.Cancel();
        // The cast's own pause ends with it, or it would also hold up the next cast. A frozen unit stays frozen.
        State.ClearPauseAnimationTime();
        State.PauseAnimationTime = State.IsFreezeActionTime;
        State.ActionStateData = null;
        State.CacheActionState = State.TriggerIndex = 0;
    }

    /// <param name="clientPlay">True only shows the next action; false makes the player's hero really cast the skill.</param>
    public void PlayNextActionState(uint actionStateId, ulong casterId, uint hotkey, bool clientPlay)
    {
        if (Data.GetPlayerUnit(casterId) is { } caster && SkillConfig.GetConfig(actionStateId) is { } skill)
        {
            caster.isChaining = true;
            if (clientPlay)
            {
                var cast = FightManager.CastOf(skill, casterId);
                cast.UseClientPlay = true;
                caster.CastActionState(cast, false);
            }
            else FightManager.SendServerCastCombaSkill(casterId, actionStateId, LocalPosition, default, 0, hotkey, false);
            caster.isChaining = false;
        }
    }

    /// <summary>Interrupts the unit's cast and its reaction to a hit, without telling the server.</summary>
    /// <param name="onlyBreakClientAction">1 spares a cast that came from the server, 2 one that this client started, 0 neither.</param>
    /// <param name="noclearSelectSkill">Whether the player's hero keeps aiming, as he does when one cast ends another.</param>
    public virtual void CancelActionState(uint onlyBreakClientAction, bool crossFadeAction, bool cancelAutofire, bool noclearSelectSkill)
    {
        var cast = State.ActionStateData;
        if (cast != null && onlyBreakClientAction == (cast.serverPushSkill ? OnlyClientCasts : OnlyServerCasts)) return;
        StopTouchCast();
        ClearSkillState(false);
        KeyEvent!.Cancel(ActionStates.SkillChunk);
        State.ActionStateId = ActionStates.None;
        if (cast != null) EndCast(cast, CancelFadeOut, timeOver: false);
        if (State.BeAttack is { NowActionId: not 0 and var reaction }) AnimationControl.FadeOrStopAction(reaction, CancelFadeOut, false);
        ClearHurtState();
        State.BeAttack = null;
        LeaveGrip();
        if (State.IsMe) SingManager.Instance.CancelCasting();
        FightManager.StopSkillEffect(Pid);
        AnimationControl.ClearAllPlayCallBack();
        if (State.IsMe && !noclearSelectSkill) FightManager.CancelSelectSkill();
    }

    /// <summary>
    /// Cancels the attack that the unit has begun, because it is staggering, floating or frozen. Where players meet, the server does the same.
    /// </summary>
    internal void DropBlow()
    {
        CoroutineMgr.Instance.CancelCoroutine(delayAttackEffectiveCo);
        delayAttackEffectiveCo = null;
    }

    /// <summary>Interrupts the cast, unless its row forbids that at this moment.</summary>
    public void CancelAndBroadCastActionState(bool breakNow, bool noclearSelectSkill)
    {
        if (State.ActionStateData != null && (breakNow || State.NoBreakTime <= 0)) CancelActionState(0, false, false, noclearSelectSkill);
    }
}
