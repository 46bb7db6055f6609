using System.Linq;

namespace Mox.GUI;

/// <summary>Tweens that play together. What they show lasts as long as the slowest.</summary>
public sealed class TweenSet(IEnumerable<Tweener> tweens)
{
    readonly List<Tweener> all = [.. tweens];

    /// <summary>All on and below an object.</summary>
    public TweenSet(SceneObject? root) : this(root?.GetComponentsInChildren<Tweener>(includeInactive: true) ?? []) { }

    /// <summary>The first of those that end last; null when there is none.</summary>
    public Tweener? Slowest => all.MaxBy(t => t.Delay + t.Duration);
    public float Seconds => Slowest is { } t ? t.Delay + t.Duration : 0;

    public void Restart() => all.ForEach(tween => GuiUtils.PlayTweenForward(tween, true));
    public void Stop() => all.ForEach(tween => tween.Enabled = false);

    /// <summary>As before the first play.</summary>
    public void Rewind()
    {
        Stop();
        foreach (var tween in all) tween.Sample(0, false);
    }
}
