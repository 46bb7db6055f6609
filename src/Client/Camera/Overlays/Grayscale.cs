namespace Mox.Effect;

/// <summary>Makes the world grey. It keeps the last shade until this component is disabled.</summary>
public sealed class Grayscale : Component
{
    public float time = 2, fromGrayScaleAmount, toGrayScaleAmount, currentGrayScaleAmount;
    double beginTime;
    bool isPlay;

    /// <param name="time">How many seconds of game time the change takes; with 0, it is immediate.</param>
    public void Play(float from, float to, float time)
    {
        Enabled = isPlay = true;
        (fromGrayScaleAmount, toGrayScaleAmount, this.time, beginTime) = (from, to, time, Clock.Time);
    }

    public void RemoveSelf() => Destroy();

    public override void FrameStep()
    {
        if (isPlay)
        {
            var share = time > 0 ? Math.Clamp((float)(Clock.Time - beginTime) / time, 0, 1) : 1;
            currentGrayScaleAmount = float.Lerp(fromGrayScaleAmount, toGrayScaleAmount, share);
            isPlay = share < 1;
        }
        ScreenEffects.Gray = currentGrayScaleAmount;
    }

    public override void OnDisable() => ScreenEffects.Gray = 0;
}
