namespace JqClient.Effect;

// From the call to the end. Others end an effect through its flags, which the manager reads in its next late step.
public partial class EffectData
{
    /// <summary>Seconds from the call to the end, the delay included; below 0 the effect lasts until it is stopped.</summary>
    public float allTime { get; set; }
    /// <summary>Seconds since the call.</summary>
    public float moveTime;
    public float delayTime, FadeInTime, FadeOutTime;
    /// <summary>Seconds after the end in which trails run out.</summary>
    public float DelaySetCacheTime;
    /// <summary>It is not stepped: it starts at once or after its delay, and lasts until it is stopped.</summary>
    public bool NoAutoDestroy;
    /// <summary>It is stepped, but its time never runs out.</summary>
    public bool NoDestroy;
    /// <summary>Its time is unscaled.</summary>
    public bool isSoundUI;
    public bool isPlayStartEffect, isPlayLoopAnimation, CompleteEffectOver, ResetTrail;
    public bool isDestroy, destroyNow, noemitPlay;

    /// <summary>Its start has changed camera, time or unit, and that is yet to be undone.</summary>
    internal bool HasActed;

    public float DelayTime => delayTime;

    /// <summary>Setting it lets the effect fade out from now on.</summary>
    public bool IsDestroy
    {
        get => isDestroy;
        set
        {
            isDestroy = value;
            if (value) (NoDestroy, moveTime) = (false, allTime - FadeOutTime);
        }
    }

    /// <summary>Setting it removes the effect without a fade.</summary>
    public bool DestroyNow
    {
        get => destroyNow;
        set
        {
            destroyNow = value;
            if (isDestroy) (NoDestroy, moveTime) = (false, allTime);
        }
    }

    /// <summary>Setting it ends the emission and the hits; what flies plays out. An effect that has not started never will.</summary>
    public bool noEmitPlay
    {
        get => noemitPlay;
        set
        {
            noemitPlay = value;
            if (!value) return;
            BaseEffectMgr.ClearOrPlayParticle(moveTarget, play: false, noClear: true);
            BaseEffectMgr.ClearEffectBindComponent(this);
        }
    }

    /// <summary>No time would ever end it.</summary>
    internal bool IsEndless => NoAutoDestroy || NoDestroy;

    internal bool EndsWithCaster => TemplateId != 0 && (StopForSkillState || EffectConfig.GetConfig(TemplateId) is { DestroyOnCasterDeath: true });

    /// <summary>The visible life stays as long as it was.</summary>
    public void SetDelayTime(float delay)
    {
        delayTime = delay;
        if (allTime > 0) allTime += delay;
    }
}
