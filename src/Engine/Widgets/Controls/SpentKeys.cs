namespace Nerrin.Engine;

/// <summary>
/// The keys by which windows have just closed. In the world, the next press of such a key still belongs to the window: the player was about to read on
/// there, and doesn't want to strike or begin another talk. Only if he keeps the key down does it act. Another window takes the key at once.
/// </summary>
static class SpentKeys
{
    /// <summary>
    /// For how many seconds after its window has closed a key is spent. A slow frame counts for half of that at most, so that the player sees the
    /// game without the window meanwhile.
    /// </summary>
    public const float Pause = 1;

    sealed class Use(Key key, Panel window)
    {
        public readonly Key Key = key;
        public readonly Panel Window = window;
        public float Left = Pause;
        /// <summary>Whether the key was pressed again after the window had closed. If it is still down when it is no longer spent, that press counts.</summary>
        public bool IsOwed;
        public bool IsOpen => Window is { ActiveAndEnabled: true, Leaving: false };
    }

    /// <summary>For each window the key that was pressed there last.</summary>
    static readonly List<Use> uses = [];
    static readonly List<Key> kept = [];
    /// <summary>When the player last pressed each key to read on: in a window, or though that had closed.</summary>
    static readonly Dictionary<Key, double> readOnAt = [];

    static SpentKeys() => GameLoop.Resetting += () => { uses.Clear(); readOnAt.Clear(); };

    /// <summary>The panel that the button is a part of. A list that scrolls has one of its own, which doesn't count.</summary>
    internal static Panel? WindowOf(SceneObject? button)
    {
        for (var at = button?.Transform; at != null; at = at.Parent)
            if (at.Object.GetComponent<Panel>() is { Nested: false } window) return window;
        return null;
    }

    public static void Note(Key key, KeyTwin twin)
    {
        if (WindowOf(twin.Object) is not { Depth: > 0 } window) return;
        uses.RemoveAll(use => use.Window == window);
        uses.Add(new Use(key, window));
        readOnAt[key] = Clock.RealNow;
    }

    /// <summary>Whether a press comes so soon after the last one by which the player read on that it is meant for that, too. It counts as such a press then.</summary>
    public static bool GoesOn(Key key)
    {
        if (Clock.RealNow - readOnAt.GetValueOrDefault(key, double.NegativeInfinity) >= Pause) return false;
        readOnAt[key] = Clock.RealNow;
        return true;
    }

    /// <summary>Whether the button lies in no window, but in the HUD, and doesn't just open a window by its letter: nobody reads on with that key.</summary>
    internal static bool ActsInWorld(KeyTwin? button) =>
        WindowOf(button?.Object) is not { Depth: > 0 } && !(button is { Names.Length: 1 } && button.GetComponent<IOpensWindow>() != null);

    /// <summary>Whether a press belongs to a window that has closed, and not to this button, which lay behind it.</summary>
    public static bool Take(Key key, KeyTwin? front)
    {
        // Escape only closes and ends things, so it never waits.
        if (key == Key.Escape || !ActsInWorld(front) || uses.Find(use => use.Key == key && !use.IsOpen) is not { } spent) return false;
        readOnAt[key] = Clock.RealNow;
        return spent.IsOwed = true;
    }

    /// <summary>To be called once a frame. Returns the keys that are no longer spent, and have been kept down.</summary>
    public static List<Key> Step()
    {
        kept.Clear();
        for (var i = uses.Count - 1; i >= 0; i--)
        {
            var use = uses[i];
            if (!use.IsOpen) use.Left -= Math.Min(Clock.UnscaledDelta, Pause / 2);
            if (use.Left > 0) continue;
            uses.RemoveAt(i);
            if (!use.IsOwed || !Keys.Held(use.Key)) continue;
            readOnAt.Remove(use.Key);
            kept.Add(use.Key);
        }
        return kept;
    }
}

/// <summary>Marks components whose buttons open a window.</summary>
public interface IOpensWindow;
