namespace Nerrin.Engine;

public enum TweenMethod { Linear, EaseIn, EaseOut, EaseInOut, Overshoot }
public enum TweenStyle { Once, Loop, PingPong }

/// <summary>
/// Moves a factor from 0 to 1 over a time, and passes it to <see cref="OnUpdate"/>.
/// A tween runs while it is enabled, and disables itself at its end.
/// </summary>
public abstract class Tweener : Component
{
    /// <summary>How far the method "Overshoot" goes past the end before it comes back. This value makes it a tenth of the distance.</summary>
    const float Overshoot = 1.70158f;

    /// <summary>The time at which the delay is over; null until the first step.</summary>
    double? startsAt;
    List<Action>? onFinished;

    public TweenMethod Method;
    public TweenStyle Style;
    public float Duration = 1, Delay;
    /// <summary>A number shared by all tweens that are started together.</summary>
    public int Group;
    public bool IgnoreTimeScale;

    [NotData] public float Factor { get; set; }
    /// <summary>Whether the factor goes from 1 to 0.</summary>
    [NotData] public bool Reversed { get; private set; }

    /// <summary>Adds a callback for each time that the tween reaches its end, in either direction.</summary>
    public void AddOnFinished(Action callback) => (onFinished ??= []).Add(callback);

    public void PlayForward() => Play(true);
    public void PlayReverse() => Play(false);

    /// <summary>Runs the tween from its current factor. The first change comes in the next frame.</summary>
    public void Play(bool forward)
    {
        Reversed = !forward;
        startsAt = null;
        Enabled = true;
    }

    /// <summary>Sets the factor to the start of the current direction.</summary>
    public void ResetToBeginning()
    {
        startsAt = null;
        Factor = Reversed ? 1 : 0;
        Sample(Factor, false);
    }

    public void Toggle()
    {
        Reversed = Factor > 0 && !Reversed;
        Play(!Reversed);
    }

    public override void OnDisable() => startsAt = null;

    public override void FrameStep()
    {
        var now = IgnoreTimeScale ? Clock.UnscaledTime : Clock.Time;
        startsAt ??= now + Delay;
        if (now < startsAt) return;
        var step = Duration > 0 ? (IgnoreTimeScale ? Clock.UnscaledDelta : Clock.Delta) / Duration : 1;
        Factor += Reversed ? -step : step;

        if (Style == TweenStyle.Once)
        {
            var finished = Factor is > 1 or < 0 || Factor == (Reversed ? 0 : 1);
            Factor = Math.Clamp(Factor, 0, 1);
            Sample(Factor, finished);
            if (finished) Finish();
            return;
        }
        if (Factor is > 1 or < 0) GoRound();
        Sample(Factor, false);
    }

    void GoRound()
    {
        if (Style == TweenStyle.Loop) Factor -= MathF.Floor(Factor);
        else
        {
            Factor = Reversed ? Math.Min(1, -Factor) : Math.Max(0, 2 - Factor);
            Reversed = !Reversed;
        }
    }

    void Finish()
    {
        Enabled = false;
        if (onFinished == null) return;
        // A copy of the list is used, since a callback may add another one.
        foreach (var callback in onFinished.ToArray())
            try { callback(); }
            catch (Exception e) { Log.Error($"{this}: a callback after the tween failed", e); }
    }

    /// <summary>Sets the value for a given factor, along the curve of the chosen method.</summary>
    public void Sample(float factor, bool finished)
    {
        var f = Math.Clamp(factor, 0, 1);
        OnUpdate(Method switch
        {
            TweenMethod.EaseIn => 1 - MathF.Sin((1 - f) * MathF.PI / 2),
            TweenMethod.EaseOut => MathF.Sin(f * MathF.PI / 2),
            TweenMethod.EaseInOut => f * f * (3 - 2 * f),
            TweenMethod.Overshoot => 1 + (Overshoot + 1) * MathF.Pow(f - 1, 3) + Overshoot * (f - 1) * (f - 1),
            _ => f,
        }, finished);
    }

    protected abstract void OnUpdate(float factor, bool isFinished);

    /// <summary>Starts the object's tween of that kind, which then runs once. With a duration of 0 it reaches its end at once.</summary>
    protected static T Begin<T>(SceneObject o, float duration, Action<T> setEnds) where T : Tweener, new()
    {
        var tween = o.GetComponent<T>() ?? o.AddComponent<T>();
        tween.Duration = duration;
        tween.Style = TweenStyle.Once;
        tween.Delay = tween.Factor = 0;
        setEnds(tween);
        tween.PlayForward();
        if (duration > 0) return tween;
        tween.Factor = 1;
        tween.Sample(1, true);
        tween.Enabled = false;
        return tween;
    }
}
