namespace Mox.GUI;

/// <summary>Tweens that play together. The slowest one determines how long that takes.</summary>
public sealed class TweenSet(IEnumerable<Tweener> tweens)
{
    readonly List<Tweener> all = [.. tweens];

    /// <summary>All tweens on and below an object.</summary>
    public TweenSet(SceneObject? root) : this(root?.GetComponentsInChildren<Tweener>(includeInactive: true) ?? []) { }

    /// <summary>The tween that ends last; null if there is none.</summary>
    public Tweener? Slowest => all.MaxBy(t => t.Delay + t.Duration);
    public float Seconds => Slowest is { } t ? t.Delay + t.Duration : 0;

    public void Restart() => all.ForEach(tween => GuiUtils.PlayTweenForward(tween, true));
    public void Stop() => all.ForEach(tween => tween.Enabled = false);

    /// <summary>Returns all tweens to their start.</summary>
    public void Rewind()
    {
        Stop();
        foreach (var tween in all) tween.Sample(0, false);
    }
}
