using System.Linq;

namespace Mox.GUI;

/// <summary>Tweens that play together. What they show lasts as long as the slowest.</summary>
public sealed class TweenSet(IEnumerable<Tweener> tweens)
{
    readonly Tweener[] all = [.. tweens];

    /// <summary>All on and below an object.</summary>
    public TweenSet(SceneObject? root) : this(root?.GetComponentsInChildren<Tweener>(includeInactive: true) ?? []) { }

    /// <summary>The first of those that end last; null when there is none.</summary>
    public Tweener? Slowest => all.MaxBy(t => t.Delay + t.Duration);
    public float Seconds => Slowest is { } t ? t.Delay + t.Duration : 0;

    public void Restart() { foreach (var tween in all) GuiUtils.PlayTweenForward(tween, true); }
    /// <summary>As before the first play.</summary>
    public void Rewind()
    {
        Stop();
        foreach (var tween in all) tween.Sample(0, false);
    }

    public void Stop() { foreach (var tween in all) tween.Enabled = false; }
}
