namespace Nerrin.Engine;

/// <summary>
/// Values that change over time on behalf of a scene object, and end with it. They step before the frame's other steps. An object can have several.
/// </summary>
public static class Tweens
{
    sealed record Running(SceneObject Owner, float Seconds, float Delay, bool Unscaled, Action<float> OnUpdate, Action? OnComplete)
    {
        public float Time;
        public bool Stopped;
    }

    static readonly List<Running> running = [];

    /// <summary>Calls onUpdate once a frame with a share that goes from 0 to exactly 1 along the curve, and then onComplete.</summary>
    public static void Run(SceneObject owner, float seconds, Action<float> onUpdate,
        Func<float, float>? ease = null, float delay = 0, Action? onComplete = null, bool unscaled = false)
    {
        ease ??= Ease.Smooth;
        running.Add(new Running(owner, seconds, delay, unscaled, t => onUpdate(t >= 1 ? 1 : ease(t)), onComplete));
    }

    public static void Value(SceneObject owner, float from, float to, float seconds, Action<float> onUpdate,
        Func<float, float>? ease = null, float delay = 0, Action? onComplete = null) =>
        Run(owner, seconds, t => onUpdate(float.Lerp(from, to, t)), ease, delay, onComplete);

    public static void Value(SceneObject owner, Vector3 from, Vector3 to, float seconds, Action<Vector3> onUpdate,
        Func<float, float>? ease = null, float delay = 0, Action? onComplete = null) =>
        Run(owner, seconds, t => onUpdate(Vector3.Lerp(from, to, t)), ease, delay, onComplete);

    /// <summary>
    /// Changes a value over time, for scripts. The callbacks are names of methods on the owner's components; if no component has such a method,
    /// nothing happens. Both from and to are a number, a <see cref="Vector2"/> or a <see cref="Vector3"/>.
    /// </summary>
    public static void ValueTo(SceneObject owner, object from, object to, float seconds,
        string onUpdate, string onComplete = "", EaseKind ease = EaseKind.Smooth, float delay = 0) =>
        Run(owner, seconds, t => owner.SendMessage(onUpdate, Between(from, to, t)),
            Ease.Of(ease), delay, () => owner.SendMessage(onComplete));

    static object Between(object from, object to, float t) => (from, to) switch
    {
        (Vector3 a, Vector3 b) => Vector3.Lerp(a, b, t),
        (Vector2 a, Vector2 b) => Vector2.Lerp(a, b, t),
        _ => float.Lerp(Convert.ToSingle(from, null), Convert.ToSingle(to, null), t),
    };

    /// <summary>Shakes the object around its current position, less and less, and puts it back there exactly.</summary>
    public static void ShakePosition(SceneObject owner, Vector3 amount, float seconds, bool unscaled = false)
    {
        var home = owner.Transform.LocalPosition;
        Run(owner, seconds, t => owner.Transform.LocalPosition = home + Jolt(amount, t), Ease.Linear, unscaled: unscaled);
    }

    public static void ShakeScale(SceneObject owner, Vector3 amount, float seconds, bool unscaled = false)
    {
        var home = owner.Transform.LocalScale;
        Run(owner, seconds, t => owner.Transform.LocalScale = home + Jolt(amount, t), Ease.Linear, unscaled: unscaled);
    }

    static Vector3 Jolt(Vector3 amount, float t) => amount * (1 - t) * new Vector3(Swing(), Swing(), Swing());

    static float Swing() => Dice.ForLooks.NextSingle() * 2 - 1;

    /// <summary>Stops all of an object's tweens where they are, without completing them.</summary>
    /// <param name="below">Whether to stop the tweens of all objects below it as well.</param>
    public static void Stop(SceneObject owner, bool below = false)
    {
        foreach (var tween in running) if (tween.Owner == owner) tween.Stopped = true;
        if (below) foreach (var child in owner.Transform.Children) Stop(child.Object, true);
    }

    internal static void Reset() => running.Clear();

    internal static void Step()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (tween.Stopped || tween.Owner.IsDestroyed) { tween.Stopped = true; continue; }
            tween.Time += tween.Unscaled ? Clock.UnscaledDelta : Clock.Delta;
            if (tween.Time < tween.Delay) continue;
            var share = tween.Seconds <= 0 ? 1 : Math.Min(1, (tween.Time - tween.Delay) / tween.Seconds);
            tween.Stopped = share >= 1;
            try
            {
                tween.OnUpdate(share);
                if (share >= 1) tween.OnComplete?.Invoke();
            }
            catch (Exception e)
            {
                tween.Stopped = true;
                Log.Error($"a tween of '{tween.Owner.Name}' failed", e);
            }
        }
        running.RemoveAll(static t => t.Stopped);
    }
}
