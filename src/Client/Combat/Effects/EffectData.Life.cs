namespace JqClient.Effect;

// The life of the effect, from its call to its end. Other code ends it by setting flags, which the manager reads in its next late step.
public partial class EffectData
{
    /// <summary>Seconds from the request to the end, including the delay. If negative, the effect lasts until it is stopped.</summary>
    public float allTime { get; set; }
    public float moveTime;
    public float delayTime, FadeInTime, FadeOutTime;
    /// <summary>How many seconds the effect is kept after its end, so that its trails can fade.</summary>
    public float DelaySetCacheTime;
    /// <summary>Whether the effect lasts until it is stopped. The manager then only starts it, and doesn't step it in every frame.</summary>
    public bool NoAutoDestroy;
    /// <summary>Whether the effect never runs out of time, even though the manager steps it in every frame.</summary>
    public bool NoDestroy;
    /// <summary>Whether the effect runs in real time, even while the game is paused or in slow motion.</summary>
    public bool isSoundUI;
    public bool isPlayStartEffect, isPlayLoopAnimation, CompleteEffectOver, ResetTrail;
    public bool isDestroy, destroyNow, noemitPlay;

    /// <summary>Whether the start has changed the camera, the time or the unit, so that this has to be undone.</summary>
    internal bool HasActed;

    public float DelayTime => delayTime;

    /// <summary>Setting this makes the effect start to fade out.</summary>
    public bool IsDestroy
    {
        get => isDestroy;
        set
        {
            isDestroy = value;
            if (value) (NoDestroy, moveTime) = (false, allTime - FadeOutTime);
        }
    }

    public bool DestroyNow
    {
        get => destroyNow;
        set
        {
            destroyNow = value;
            if (isDestroy) (NoDestroy, moveTime) = (false, allTime);
        }
    }

    /// <summary>
    /// Once this is set, the effect stops emitting and hitting, but particles already in flight carry on. If the effect hasn't started yet, it never
    /// will.
    /// </summary>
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

    internal bool IsEndless => NoAutoDestroy || NoDestroy;

    internal bool EndsWithCaster => TemplateId != 0 && (StopForSkillState || EffectConfig.GetConfig(TemplateId) is { DestroyOnCasterDeath: true });

    /// <summary>Sets the delay without shortening the time during which the effect is visible.</summary>
    public void SetDelayTime(float delay)
    {
        delayTime = delay;
        if (allTime > 0) allTime += delay;
    }
}
