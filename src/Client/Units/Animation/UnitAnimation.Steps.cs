namespace JqClient.Actions;

// What happens in every frame: the measured speed chooses between breathing, walking and running.
public partial class UnitAnimation
{
    /// <summary>Below this measured speed the unit only breathes.</summary>
    public float maxIdleSpeed = 0.1f;
    /// <summary>Stands in for the unit's speed while that is 0.</summary>
    public float minWalkSpeed = 1;
    /// <summary>From this measured speed on the unit runs.</summary>
    public float BaseRunSpeed = 2;
    /// <summary>The playback speed given to the move clip last; 0 gives it anew.</summary>
    public float RunAnimationSpeed = 1;
    /// <summary>Measured, along the ground.</summary>
    public float speed;
    public float idleWeight = 1;
    /// <summary>The idle weight that the clips have; -1 gives it to them anew.</summary>
    public float LastIdleWeight = -1;

    protected Vector3 lastPosition, velocity, localVelocity;
    /// <summary>The last velocity that was not zero.</summary>
    public Vector3 lastVelocity;
    /// <summary>Where the unit moves as seen by itself, in degrees: 0 ahead, 90 to its right.</summary>
    protected float angle;
    protected float frameTime;
    uint lastWalkOrRunType;

    public void OnUpdate(float deltaTime)
    {
        if (!Enabled || !tr.Alive()) return;
        frameTime = deltaTime;
        velocity = (tr.Position - lastPosition) / (deltaTime == 0 ? 0.001f : deltaTime);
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

    /// <summary>The speed the server gave the unit; a mount has its rider's.</summary>
    float DataSpeed => Unit is { isMountUnit: true, MasterMountUnit: { } rider } ? rider.Speed : Unit.Speed;

    /// <summary>0 at the full speed, 1 while standing.</summary>
    protected float WantedIdleWeight(float fullSpeed)
    {
        if (fullSpeed == 0) fullSpeed = minWalkSpeed;
        return fullSpeed == maxIdleSpeed ? 0 : Math.Clamp((speed - fullSpeed) / (maxIdleSpeed - fullSpeed), 0, 1);
    }

    protected virtual void CheckMove()
    {
        idleWeight = float.Lerp(idleWeight, WantedIdleWeight(DataSpeed), Math.Clamp(frameTime * 10, 0, 1));
        if (idleWeight == LastIdleWeight)
        {
            if (speed > 0) LastIdleWeight = -1;
        }
        else
        {
            idleWeight = float.IsNaN(idleWeight) || idleWeight > 1 ? 1 : idleWeight < 0.1f ? 0 : idleWeight;
            SetWeight(state!.ActionIdleType, idleWeight);
            if (speed > 0) ChooseWalkOrRun();
            LastIdleWeight = idleWeight;
        }
        if (speed <= 0)
        {
            PlayFootEffectAndDecal(state!.ActionIdleType, false);
            return;
        }
        if (WalkOrRun != null) PlayFootEffectAndDecal(WalkOrRun.Type, true);
        if (state!.IgnorePositionTime > 0 || Unit.ServerActionId == 0 || !CheckIsPlay(Unit.ServerActionId)) return;
        FadeOut(Unit.ServerActionId, 0.3f, false);
        Unit.ServerActionId = 0;
    }

    void ChooseWalkOrRun()
    {
        if (WalkCfg == null) return;
        var runs = RunCfg != null && speed >= BaseRunSpeed;
        WalkOrRun = runs ? RunCfg : WalkCfg;
        SetWeight(WalkCfg.Type, runs ? idleWeight : 1 - idleWeight);
        if (RunCfg != null) SetWeight(RunCfg.Type, runs ? 1 - idleWeight : idleWeight);
    }

    protected virtual void CheckMoveAniSpeed()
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

    protected virtual void CheckOnlyBone() { }

    /// <summary>Holds the playing action while a hit or a skill pauses it, and breathing and walking while the unit is frozen.</summary>
    public virtual void CheckPause()
    {
        if (nowAnimationId != 0)
        {
            var paused = state!.PauseAnimationTime > 0;
            if (paused && !isPause)
            {
                Pause(nowAnimationId, true, state.PauseAnimationSpeed);
                isPause = true;
            }
            else if (!paused && isPause)
            {
                Pause(nowAnimationId, false, 0);
                isPause = false;
                if (needCheckPauseActionGroup) FadeOut(nowAnimationId, 0.1f, false);
            }
        }
        var frozen = state!.IsFreezeActionTime > 0;
        if (frozen != isPauseIdleAndMove)
        {
            isPauseIdleAndMove = frozen;
            // Thawed clips go on at their records' speeds; the pace of walking is to be set anew.
            RunAnimationSpeed = 0;
            foreach (var type in (ReadOnlySpan<uint>)[WalkCfg?.Type ?? 0, RunCfg?.Type ?? 0, state.ActionIdleType]) Pause(type, frozen, 0);
        }
        if (needCheckPauseActionGroup && !isPause && !isPauseIdleAndMove && !disable) ResetAnimationCfg(false);
    }
}
