using System.Reflection;

namespace Nerrin.Engine;

/// <summary>Wakes, starts, enables and destroys components, and keeps the lists of those that a frame steps.</summary>
static class Lifecycle
{
    [Flags] enum Steps { None = 0, Fixed = 1, Frame = 2, Late = 4, Application = 8 }

    static readonly Dictionary<Type, Steps> stepsOf = [];
    static readonly List<Component> toStart = [];
    internal static readonly StepList Fixed = new(), Frame = new(), Late = new(), Application = new();

    internal static int Count => Fixed.Count + Frame.Count + Late.Count;

    /// <summary>Enables or disables a component if its own flag or its object's has changed.</summary>
    public static void Refresh(Component c)
    {
        if (c.IsDestroyed || c.Ending) return;
        if (!c.Object.ActiveInHierarchy) c.StopRoutines();
        else if (!c.Awoken) Wake(c);
        // A component may switch itself off or destroy itself when it wakes, so its state is read only after that.
        var on = c.ActiveAndEnabled;
        if (on && !c.WasEnabled) Enable(c);
        else if (!on && c.WasEnabled) Disable(c);
    }

    static void Wake(Component c)
    {
        c.Awoken = true;
        if (StepsOf(c).HasFlag(Steps.Application)) Application.Add(c);
        Guard(c, "Awake", static c => c.Awake());
    }

    static void Enable(Component c)
    {
        c.WasEnabled = true;
        var steps = StepsOf(c);
        if (steps.HasFlag(Steps.Fixed)) Fixed.Add(c);
        if (steps.HasFlag(Steps.Frame)) Frame.Add(c);
        if (steps.HasFlag(Steps.Late)) Late.Add(c);
        if (!c.Started) toStart.Add(c);
        Guard(c, "OnEnable", static c => c.OnEnable());
    }

    static void Disable(Component c)
    {
        c.WasEnabled = false;
        var steps = StepsOf(c);
        if (steps.HasFlag(Steps.Fixed)) Fixed.Remove(c);
        if (steps.HasFlag(Steps.Frame)) Frame.Remove(c);
        if (steps.HasFlag(Steps.Late)) Late.Remove(c);
        Guard(c, "OnDisable", static c => c.OnDisable());
    }

    public static void StartNewcomers()
    {
        for (var i = 0; i < toStart.Count; i++)
            if (toStart[i] is { IsDestroyed: false, WasEnabled: true } c) Start(c);
        toStart.Clear();
    }

    public static void Start(Component c)
    {
        if (c.Started) return;
        c.Started = true;
        Guard(c, "Start", static c => c.Start());
    }

    public static void Destroy(Component c)
    {
        // A component may call Destroy again while it is being destroyed.
        if (c.IsDestroyed || c.Ending) return;
        c.Ending = true;
        if (c.WasEnabled) Disable(c);
        c.StopRoutines();
        Application.Remove(c);
        if (c.Awoken) Guard(c, "OnDestroy", static c => c.OnDestroy());
        Guard(c, "Destroyed", static c => c.TellEnd());
        c.IsDestroyed = true;
        c.Object.Forget(c);
    }

    /// <summary>
    /// Destroys the children first. While that happens, components may move a child elsewhere, which saves it, or add one, which is destroyed too.
    /// </summary>
    public static void DestroyTree(SceneObject o)
    {
        DestroyChildren(o.Transform);
        foreach (var c in new List<Component>(o.Components)) Destroy(c);
        DestroyChildren(o.Transform);
        o.IsDestroyed = true;
        o.Transform.IsDestroyed = true;
    }

    static void DestroyChildren(Transform parent)
    {
        if (parent.ChildCount == 0) return;
        foreach (var child in new List<Transform>(parent.Children))
            if (child.Parent == parent && !child.IsDestroyed) DestroyTree(child.Object);
    }

    /// <summary>Calls a step of a component. An exception is logged, and the frame goes on.</summary>
    public static void Guard(Component c, string step, Action<Component> call)
    {
        try { call(c); }
        catch (Exception e) { Log.Error($"{c}: {step} failed", (e as TargetInvocationException)?.InnerException ?? e); }
    }

    static Steps StepsOf(Component c)
    {
        var type = c.GetType();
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
        Fixed.Clear();
        Frame.Clear();
        Late.Clear();
        Application.Clear();
    }
}
