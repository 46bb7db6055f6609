namespace Mox.GUI;

/// <summary>Tweens that play together; the slowest says how long that takes.</summary>
public sealed class TweenSet(IEnumerable<Tweener> tweens)
{
    readonly List<Tweener> all = [.. tweens];

    /// <summary>All tweens on and below an object.</summary>
    public TweenSet(SceneObject? root) : this(root?.GetComponentsInChildren<Tweener>(includeInactive: true) ?? []) { }

    /// <summary>The tween that ends last; null when there is none.</summary>
    public Tweener? Slowest => all.MaxBy(t => t.Delay + t.Duration);
    public float Seconds => Slowest is { } t ? t.Delay + t.Duration : 0;

    public void Restart() => all.ForEach(tween => GuiUtils.PlayTweenForward(tween, true));
    public void Stop() => all.ForEach(tween => tween.Enabled = false);

    /// <summary>Brings all tweens back to their start.</summary>
    public void Rewind()
    {
        Stop();
        foreach (var tween in all) tween.Sample(0, false);
    }
}
