namespace Nerrin.Engine;

/// <summary>The state of one clip on a model. An enabled clip with a weight of 0 keeps running, but isn't seen.</summary>
public sealed partial class AnimState
{
    bool enabled;
    int layer;
    float weight, fadeTarget, fadeSpeed;

    public required string Name { get; init; }
    public required Clip Clip { get; init; }
    internal AnimationPlayer? Owner;

    public bool Enabled
    {
        get => enabled;
        set { if (enabled != value) { (enabled, fadeSpeed, unposed) = (value, 0, SpreadTime); Owner?.StatesChanged(); } }
    }

    /// <summary>Clips of higher layers cover those of lower ones.</summary>
    public int Layer { get => layer; set { if (layer != value) { layer = value; Owner?.StatesChanged(); } } }

    /// <summary>How strongly the clip shows, from 0 to 1. Setting this ends a fade.</summary>
    public float Weight { get => weight; set { weight = Math.Clamp(value, 0, 1); fadeSpeed = 0; } }

    /// <summary>The clip's speed: 0 freezes it, a negative one plays it backwards.</summary>
    public float Speed { get; set; } = 1;
    /// <summary>How far the clip has run, in seconds. In a loop this grows beyond the clip's length.</summary>
    public double Time { get; set; }
    /// <summary>What happens at the clip's end. <see cref="WrapMode.Default"/> follows the clip's own setting.</summary>
    public WrapMode Wrap { get; set; }
    /// <summary>How many seconds a clip that plays once takes to fade out after its end, in its last pose. With 0, it stops in a single frame.</summary>
    public float FadeOut { get; set; }
    public BlendMode Blend { get; set; }
    public float Length => Clip.Length;
    public double NormalizedTime { get => Length > 0 ? Time / Length : 0; set => Time = value * Length; }

    /// <summary>
    /// Fades the weight over some seconds; when it reaches 0, the clip stops. A running fade to the same target is never slowed down, so this can
    /// be called again in every frame.
    /// </summary>
    internal void Fade(float target, float seconds)
    {
        if (!enabled)
        {
            if (target <= 0) return;
            weight = 0;
            Enabled = true;
        }
        else if (target > 0 && IsOver) Time = 0;
        // The fade ends at once if it has no time, or if the clip was about to fade in and has no weight yet to fade out.
        if (seconds <= 0 || weight == target && fadeSpeed > 0) { End(target); return; }
        if (weight == target) return;
        var speed = MathF.Abs(target - weight) / seconds;
        fadeSpeed = fadeSpeed > 0 && fadeTarget == target ? Math.Max(fadeSpeed, speed) : speed;
        fadeTarget = target;
    }

    void End(float target)
    {
        weight = target;
        fadeSpeed = 0;
        if (target <= 0) Stop();
    }

    internal void Stop()
    {
        Enabled = false;
        Time = 0;
    }

    internal void Advance(float seconds)
    {
        if (fadeSpeed > 0)
        {
            var step = fadeSpeed * seconds;
            if (MathF.Abs(fadeTarget - weight) <= step) End(fadeTarget);
            else weight += fadeTarget > weight ? step : -step;
            if (!enabled) return;
        }
        unposed += seconds;
        Time += seconds * Speed;
        if (!IsOver) return;
        if (FadeOut > 0 && weight > 0) Fade(0, FadeOut);
        else Stop();
    }

    /// <summary>Whether the clip plays once and has reached its end.</summary>
    bool IsOver => EffectiveWrap is WrapMode.Once or WrapMode.Default && (Speed >= 0 ? Time >= Length : Time <= 0);

    WrapMode EffectiveWrap => Wrap == WrapMode.Default ? Clip.Wrap : Wrap;

    /// <summary>The time within the clip at which the keys are read.</summary>
    internal float KeyTime
    {
        get
        {
            if (Length <= 0) return 0;
            switch (EffectiveWrap)
            {
                case WrapMode.Loop:
                    var t = Time % Length;
                    return (float)(t < 0 ? t + Length : t);
                case WrapMode.PingPong:
                    t = Math.Abs(Time) % (2 * Length);
                    return (float)(t > Length ? 2 * Length - t : t);
                default: return (float)Math.Clamp(Time, 0, Length);
            }
        }
    }
}
