namespace Nerrin.Engine;

/// <summary>
/// A component that is told, after each fixed step, which colliders touch the trigger collider on its own object. A collider that leaves may no
/// longer exist.
/// </summary>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other) { }
    void OnTriggerStay(Collider other) { }
    void OnTriggerLeave(Collider other) { }
}

/// <summary>Finds out what enters and leaves the triggers that have listeners.</summary>
public static class Triggers
{
    static readonly Dictionary<(Collider Trigger, Collider Other), long> touching = [];
    static readonly List<(Collider Trigger, Collider Other)> gone = [];
    static readonly List<Collider> listening = [], all = [];
    static readonly int[] masks = new int[32];
    static long step;

    static Triggers() => Reset();

    /// <summary>Sets which layers the triggers on the given layer notice. By default they notice all.</summary>
    public static void SetMask(int layer, int mask) => masks[layer] = mask;

    internal static void Step()
    {
        step++;
        listening.Clear();
        foreach (var c in Queries.Colliders) if (c.IsTrigger && c.Object.GetComponent<ITriggerListener>() != null) listening.Add(c);
        all.Clear();
        if (listening.Count > 0) all.AddRange(Queries.Colliders);
        foreach (var trigger in listening)
        {
            var solid = trigger.Solid;
            var mask = masks[trigger.Object.Layer];
            foreach (var other in all)
            {
                // A listener may have switched off either collider.
                if (!trigger.ActiveAndEnabled) break;
                if (other.Object == trigger.Object || (mask & 1 << other.Object.Layer) == 0) continue;
                if (!other.ActiveAndEnabled || !solid.Overlaps(other.Solid)) continue;
                var stays = touching.ContainsKey((trigger, other));
                touching[(trigger, other)] = step;
                Tell(trigger, other, stays ? Stay : Enter);
            }
        }
        gone.Clear();
        foreach (var (pair, last) in touching) if (last != step) gone.Add(pair);
        foreach (var pair in gone)
        {
            touching.Remove(pair);
            if (!pair.Trigger.IsDestroyed) Tell(pair.Trigger, pair.Other, Leave);
        }
    }

    static readonly Action<ITriggerListener, Collider> Enter = static (l, c) => l.OnTriggerEnter(c),
        Stay = static (l, c) => l.OnTriggerStay(c), Leave = static (l, c) => l.OnTriggerLeave(c);

    static void Tell(Collider trigger, Collider other, Action<ITriggerListener, Collider> what)
    {
        for (var i = 0; i < trigger.Object.Components.Count; i++)
            if (trigger.Object.Components[i] is ITriggerListener listener)
                try { what(listener, other); }
                catch (Exception e) { Log.Error($"{listener}: a trigger event failed", e); }
    }

    internal static void Reset()
    {
        touching.Clear();
        Array.Fill(masks, -1);
    }
}
