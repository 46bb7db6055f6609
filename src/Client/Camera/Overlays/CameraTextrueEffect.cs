namespace Mox.Effect;

/// <summary>Blood on the screen: one picture that pulses, and one that appears when the hero is hit, and then fades. Speeds are per frame.</summary>
public sealed class CameraTextrueEffect : ScreenOverlay
{
    public bool BloodEnable;
    public Texture? targetTexture;
    public Color bloodColor = Color.White.WithAlpha(0);
    /// <summary>How much the pulsing picture's alpha changes in each frame, and the alpha at which it starts to fall again.</summary>
    public float fadeSpeed = 0.02f, aniTime = 2;

    /// <summary>
    /// Set this to true to show the picture for a hit. It becomes false again when the picture has faded; setting it before that changes nothing.
    /// </summary>
    public bool hurtEnable;
    public Texture? hurtTexture;
    public Color hurtColor = Color.White.WithAlpha(0);
    /// <summary>How many real seconds the picture for a hit stays before it fades.</summary>
    public float hurtEffectLastTime = 2;
    public float hurtEffectFadeSpeed = 0.02f;

    /// <summary>The alpha that both pictures share: the pulsing one and the one for a hit.</summary>
    [NotData] public float fadeValue;
    bool hurtStart, positiveEffect = true;
    double hurtStartTime;

    public override void FrameStep()
    {
        if (BloodEnable) Pulse();
        if (hurtEnable) Hurt();
    }

    void Pulse()
    {
        fadeValue += positiveEffect ? fadeSpeed : -fadeSpeed;
        positiveEffect = positiveEffect ? fadeValue < aniTime : fadeValue <= 0;
    }

    void Hurt()
    {
        if (!hurtStart) (hurtStart, hurtStartTime, fadeValue) = (true, Clock.UnscaledTime, 1);
        if (Clock.UnscaledTime - hurtStartTime < hurtEffectLastTime) return;
        fadeValue -= hurtEffectFadeSpeed;
        if (fadeValue <= 0) hurtEnable = hurtStart = false;
    }

    public override void OnDisable()
    {
        base.OnDisable();
        // The next hit starts its own fade instead of continuing the one that was interrupted here.
        hurtStart = false;
    }

    protected override void Draw()
    {
        if (BloodEnable) Cover(targetTexture, bloodColor.WithAlpha(fadeValue));
        if (hurtEnable) Cover(hurtTexture, hurtColor.WithAlpha(fadeValue));
    }
}
