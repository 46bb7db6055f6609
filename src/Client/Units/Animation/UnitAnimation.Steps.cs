namespace JqClient.Actions;

// What happens in every frame: the measured speed decides whether the unit stands, walks or runs.
public partial class UnitAnimation
{
    /// <summary>While a unit moves, its idle clip is switched off below this weight.</summary>
    const float LeastIdleWeight = 0.1f;

    public float maxIdleSpeed = 0.1f;
    /// <summary>The walking speed to assume if the unit's own speed is 0.</summary>
    public float minWalkSpeed = 1;
    public float BaseRunSpeed = 2;
    /// <summary>The playback speed that the walking clip was last given; 0 makes the next frame set it again.</summary>
    public float RunAnimationSpeed = 1;
    /// <summary>The measured speed along the ground.</summary>
    public float speed;
    public float idleWeight = 1;
    /// <summary>The idle weight that the clips were last given; -1 makes the next frame set it again.</summary>
    public float LastIdleWeight = -1;

    protected Vector3 lastPosition, velocity, localVelocity;
    /// <summary>The last velocity that was not zero.</summary>
    public Vector3 lastVelocity;
    /// <summary>The direction in which the unit moves, relative to where it faces: 0 is forwards, 90 to its right.</summary>
    protected float angle;
    protected float frameTime;
    uint lastWalkOrRunType;

    public void OnUpdate(float deltaTime)
    {
        if (!Enabled || !tr.Alive()) return;
        frameTime = deltaTime;
        velocity = (tr.Position - lastPosition) / NotZero(deltaTime);
        localVelocity = tr.ToLocalDirection(velocity) with { Y = 0 };
        speed = localVelocity.Length();
        lastPosition = tr.Position;
        angle = Angles.Heading(localVelocity);
        if (speed > 0) lastVelocity = velocity;

        CheckMove();
        CheckMoveAniSpeed();
        CheckPause();
        CheckClientIdleHurtAction(false);
        CheckClientIdleAction();
        CheckClientMoveAction();
        CheckOnlyBone();
        if (debugAnimation) aniTest = AnimationUtil.GetPlayAnimation(animationComponent, actionDict);
    }

    static float NotZero(float deltaTime) => deltaTime == 0 ? 0.001f : deltaTime;

    /// <summary>The speed that the server gave the unit. A mount has its rider's speed.</summary>
    float DataSpeed => Unit is { isMountUnit: true, MasterMountUnit: { } rider } ? rider.Speed : Unit.Speed;

    /// <summary>The idle clip's weight for the measured speed: 0 at full speed, 1 while standing.</summary>
    protected float WantedIdleWeight(float fullSpeed)
    {
        if (fullSpeed == 0) fullSpeed = minWalkSpeed;
        return fullSpeed == maxIdleSpeed ? 0 : Math.Clamp((speed - fullSpeed) / (maxIdleSpeed - fullSpeed), 0, 1);
    }

    public virtual void CheckMove()
    {
        WeighIdleAndMove();
        if (speed <= 0)
        {
            PlayFootEffectAndDecal(IdleType, false);
            return;
        }
        if (WalkOrRun != null) PlayFootEffectAndDecal(WalkOrRun.Type, true);
        if (state!.IgnorePositionTime > 0 || Unit.ServerActionId == 0 || !CheckIsPlay(Unit.ServerActionId)) return;
        FadeOut(Unit.ServerActionId, UsualFade, false);
        Unit.ServerActionId = 0;
    }

    void WeighIdleAndMove()
    {
        var wanted = WantedIdleWeight(DataSpeed);
        idleWeight = float.Lerp(idleWeight, wanted, Ease(frameTime));
        if (idleWeight == LastIdleWeight)
        {
            // A moving unit may change from walking to running without a change of weight, so the next frame has to set the clips again.
            if (speed > 0) LastIdleWeight = -1;
            return;
        }
        if (float.IsNaN(idleWeight) || idleWeight > 1) idleWeight = 1;
        // A small weight is rounded down to 0 only while it is falling. If a rising one were too, a unit that stops would never reach its idle pose,
        // and would run on the spot.
        else if (idleWeight < LeastIdleWeight && wanted < LeastIdleWeight) idleWeight = 0;
        SetWeight(IdleType, idleWeight);
        if (speed > 0) ChooseWalkOrRun();
        LastIdleWeight = idleWeight;
    }

    void ChooseWalkOrRun()
    {
        if (WalkCfg == null) return;
        var runs = RunCfg != null && speed >= BaseRunSpeed;
        WalkOrRun = runs ? RunCfg! : WalkCfg;
        // The weight of the visible clip is set last, since a posture may use the same clip for walking and running.
        if ((runs ? WalkCfg : RunCfg) is { } other) SetWeight(other.Type, idleWeight);
        SetWeight(WalkOrRun.Type, 1 - idleWeight);
    }

    public virtual void CheckMoveAniSpeed()
    {
        if (WalkOrRun == null || DataSpeed <= 0) return;
        if (WalkOrRun.BaseSpeed == RunAnimationSpeed && WalkOrRun.Type == lastWalkOrRunType) return;
        lastWalkOrRunType = WalkOrRun.Type;
        SetMoveAniSpeed(WalkOrRun.BaseSpeed);
    }

    public virtual void SetMoveAniSpeed(float speed)
    {
        if (isPauseIdleAndMove) return;
        RunAnimationSpeed = speed;
        if (WalkOrRun != null) SetSpeed(WalkOrRun.Type, speed);
    }

    public virtual void CheckOnlyBone() { }

    /// <summary>Pauses the current action during a hit or a skill's pause, and the idle and walking clips while the unit is frozen.</summary>
    public virtual void CheckPause()
    {
        if (nowAnimationId != 0) SetPaused(state!.PauseAnimationTime > 0);
        SetFrozen(state!.IsFreezeActionTime > 0);
        if (needCheckPauseActionGroup && !isPause && !isPauseIdleAndMove && !disable) ResetAnimationCfg(false);
    }

    void SetPaused(bool paused)
    {
        if (paused == isPause) return;
        isPause = paused;
        Pause(nowAnimationId, paused, state!.PauseAnimationSpeed);
        if (!paused && needCheckPauseActionGroup) FadeOut(nowAnimationId, QuickFade, false);
    }

    void SetFrozen(bool frozen)
    {
        if (frozen == isPauseIdleAndMove) return;
        isPauseIdleAndMove = frozen;
        Pause(ActionTypes.Walk, frozen, 0);
        Pause(ActionTypes.Run, frozen, 0);
        Pause(IdleType, frozen, 0);
        // The clips have gone back to the speeds of their records, so the walking speed has to be set again.
        RunAnimationSpeed = 0;
    }
}
