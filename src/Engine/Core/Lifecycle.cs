using System.Reflection;

namespace Nerrin.Engine;

/// <summary>Wakes, starts, enables and destroys components, and keeps the lists that a frame walks.</summary>
static class Lifecycle
{
    [Flags] enum Steps { None = 0, Fixed = 1, Frame = 2, Late = 4, Application = 8 }

    static readonly Dictionary<Type, Steps> stepsOf = [];
    static readonly List<Component> toStart = [];
    internal static readonly StepList Fixed = new(), Frame = new(), Late = new(), Application = new();

    internal static int Count => Fixed.Count + Frame.Count + Late.Count;

    /// <summary>Brings a component's state in line with its own flag and its object's.</summary>
    public static void Refresh(Component c)
    {
        if (c.IsDestroyed || c.Ending) return;
        var active = c.Object.ActiveInHierarchy;
        if (!active) c.StopRoutines();
        if (active && !c.Awoken)
        {
            c.Awoken = true;
            var steps = StepsOf(c.GetType());
            if ((steps & Steps.Application) != 0) Application.Add(c);
            Guard(c, "Awake", c.Awake);
            if (c.IsDestroyed) return;
        }
        var on = active && c.Enabled && c.Awoken;
        if (on == c.WasEnabled) return;
        c.WasEnabled = on;
        if (on)
        {
            var steps = StepsOf(c.GetType());
            if ((steps & Steps.Fixed) != 0) Fixed.Add(c);
            if ((steps & Steps.Frame) != 0) Frame.Add(c);
            if ((steps & Steps.Late) != 0) Late.Add(c);
            if (!c.Started) toStart.Add(c);
            Guard(c, "OnEnable", c.OnEnable);
        }
        else
        {
            Fixed.Remove(c); Frame.Remove(c); Late.Remove(c);
            Guard(c, "OnDisable", c.OnDisable);
        }
    }

    public static void StartNewcomers()
    {
        for (var i = 0; i < toStart.Count; i++)
        {
            if (toStart[i] is { IsDestroyed: false, WasEnabled: true } c) Start(c);
        }
        toStart.Clear();
    }

    public static void Start(Component c)
    {
        if (c.Started) return;
        c.Started = true;
        Guard(c, "Start", c.Start);
    }

    public static void Destroy(Component c)
    {
        // What a component does at its end may lead here again.
        if (c.IsDestroyed || c.Ending) return;
        c.Ending = true;
        if (c.WasEnabled)
        {
            c.WasEnabled = false;
            Fixed.Remove(c); Frame.Remove(c); Late.Remove(c);
            Guard(c, "OnDisable", c.OnDisable);
        }
        c.StopRoutines();
        Application.Remove(c);
        if (c.Awoken) Guard(c, "OnDestroy", c.OnDestroy);
        c.IsDestroyed = true;
        c.Object.Forget(c);
    }

    public static void DestroyTree(SceneObject o)
    {
        foreach (var child in new List<Transform>(o.Transform.Children)) DestroyTree(child.Object);
        foreach (var c in new List<Component>(o.Components)) Destroy(c);
        o.IsDestroyed = true;
        o.Transform.IsDestroyed = true;
    }

    /// <summary>A component's fault costs that component's step, not the frame.</summary>
    public static void Guard(Component c, string step, Action action)
    {
        try { action(); }
        catch (Exception e) { Log.Error($"{c}: {step} failed", (e as TargetInvocationException)?.InnerException ?? e); }
    }

    static Steps StepsOf(Type type)
    {
        if (stepsOf.TryGetValue(type, out var steps)) return steps;
        if (Overrides("FixedStep")) steps |= Steps.Fixed;
        if (Overrides("FrameStep")) steps |= Steps.Frame;
        if (Overrides("LateStep")) steps |= Steps.Late;
        if (Overrides("OnPause") || Overrides("OnFocus") || Overrides("OnQuit")) steps |= Steps.Application;
        return stepsOf[type] = steps;
        bool Overrides(string name) => type.GetMethod(name)!.DeclaringType != typeof(Component);
    }

    internal static void Reset()
    {
        toStart.Clear();
        Fixed.Clear(); Frame.Clear(); Late.Clear(); Application.Clear();
    }
}

/// <summary>Components in step order; one may join or leave while the list is walked.</summary>
sealed class StepList
{
    readonly List<Component?> items = [];
    bool walking, gaps;

    public int Count => items.Count;

    public void Add(Component c)
    {
        var at = items.Count;
        while (at > 0 && (items[at - 1]?.StepOrder ?? int.MinValue) > c.StepOrder) at--;
        // While walking, an insertion before the walker would make it step its neighbour twice.
        if (walking && at < items.Count) { late.Add(c); return; }
        items.Insert(at, c);
    }

    readonly List<Component> late = [];

    public void Remove(Component c)
    {
        late.Remove(c);
        var at = items.IndexOf(c);
        if (at < 0) return;
        if (walking) { items[at] = null; gaps = true; }
        else items.RemoveAt(at);
    }

    public void Walk(string step, Action<Component> call)
    {
        walking = true;
        var count = items.Count;
        for (var i = 0; i < count; i++)
        {
            if (items[i] is not { } c) continue;
            // It may have joined in an earlier part of this frame.
            if (!c.Started && c.WasEnabled) Lifecycle.Start(c);
            if (c.IsDestroyed) continue;
            try { call(c); }
            catch (Exception e) { Log.Error($"{c}: {step} failed", e); }
        }
        walking = false;
        if (gaps) { items.RemoveAll(c => c == null); gaps = false; }
        if (late.Count == 0) return;
        foreach (var c in late.ToArray()) { late.Remove(c); Add(c); }
    }

    public void Clear() { items.Clear(); late.Clear(); }
}
