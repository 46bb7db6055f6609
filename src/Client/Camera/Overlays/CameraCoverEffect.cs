namespace Mox.Effect;

/// <summary>A colour or picture that fades in over the whole screen.</summary>
public sealed class CameraCoverEffect : ScreenOverlay
{
    public Texture? targetTexture;
    public Color targetColor;
    public bool effectOn;
    float stay, fadeOut;

    /// <summary>Fades the cover in, and leaves it there. Cancels an earlier fade.</summary>
    public void Fade(float fadeInTime)
    {
        Tweens.Stop(Object);
        effectOn = true;
        Run(0, 1, fadeInTime, null);
    }

    /// <summary>Fades the cover in and out again. Does nothing while the cover is visible.</summary>
    public void Fade(float fadeInTime, float stayTime, float fadeOutTime)
    {
        if (effectOn) return;
        (stay, fadeOut, effectOn) = (stayTime, fadeOutTime, true);
        Run(0, 1, fadeInTime, Stay);
    }

    public void Stay() => Run(1, 1, stay, Recover);
    public void Recover() => Run(1, 0, fadeOut, Finish);
    public void Finish() => effectOn = false;
    public void SetTargetColor(float newVal) => targetColor = targetColor.WithAlpha(newVal);

    void Run(float from, float to, float seconds, Action? next)
    {
        SetTargetColor(from);
        Tweens.Value(Object, from, to, seconds, SetTargetColor, Ease.Linear, onComplete: next);
    }

    protected override void Draw()
    {
        if (effectOn) Cover(targetTexture, targetColor);
    }
}
