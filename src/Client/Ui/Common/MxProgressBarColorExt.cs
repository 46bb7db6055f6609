namespace Mox.GUI;

/// <summary>Changes a progress bar's colour with its value. The colour is that of the first limit in the list that the value doesn't exceed.</summary>
public class MxProgressBarColorExt : Component
{
    public ProgressBar? progressBar;
    public Sprite? spriteBar;
    public float[] values0To1 = [0.3f, 1];
    public Color[] colors = [Color.FromRgba(0xC73C3CFF), Color.FromRgba(0x22ADD4FF)];

    public override void Awake()
    {
        progressBar?.onChange += _ => OnUpdate();
        OnUpdate();
    }

    public void ChangeColor(float value, Widget? target)
    {
        if (target == null || values0To1.Length != colors.Length) return;
        var at = Array.FindIndex(values0To1, limit => value <= limit);
        if (at >= 0) target.Color = colors[at];
    }

    public override void FrameStep()
    {
        if (progressBar == null && spriteBar is { Style: SpriteStyle.Filled }) ChangeColor(spriteBar.FillAmount, spriteBar);
    }

    public void OnUpdate() => ChangeColor(progressBar?.Value ?? 0, progressBar?.Foreground);
}
