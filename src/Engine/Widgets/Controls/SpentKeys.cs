namespace Nerrin.Engine;

/// <summary>
/// The keys by which windows have just closed. In the world, a press that comes before the player can have seen that still belongs to the window: he was
/// about to read on there, and doesn't want to strike or begin another talk. Only if he keeps the key down does it act. Another window takes the key at once.
/// </summary>
static class SpentKeys
{
    /// <summary>
    /// For how many seconds after its window has closed a key is spent. A slow frame counts for half of that at most, so that the player sees the
    /// game without the window meanwhile.
    /// </summary>
    const float Pause = (float)Sight.Reaction;
    /// <summary>For so long who taps on by habit doesn't mean what opens another window.</summary>
    const float Habit = 1;

    sealed class Use(Key key, Panel window)
    {
        public readonly Key Key = key;
        public readonly Panel Window = window;
        public float ClosedFor;
        /// <summary>Whether the key was pressed again after the window had closed. If it is still down when it is no longer spent, that press counts.</summary>
        public bool IsOwed;
        public bool IsOpen => Window is { ActiveAndEnabled: true, Leaving: false };
        public bool IsSpent => !IsOpen && ClosedFor < Pause;
    }

    /// <summary>For each window the key that was pressed there last.</summary>
    static readonly List<Use> uses = [];
    static readonly List<Key> kept = [];

    static SpentKeys() => GameLoop.Resetting += uses.Clear;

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
    }

    /// <summary>Whether the button lies in no window, but in the HUD, and doesn't just open a window by its letter: nobody reads on with that key.</summary>
    internal static bool ActsInWorld(KeyTwin? button) =>
        WindowOf(button?.Object) is not { Depth: > 0 } && !(button is { Names.Length: 1 } && button.GetComponent<IOpensWindow>() != null);

    /// <summary>Whether a press belongs to a window that has closed, and not to this button, which lay behind it.</summary>
    public static bool Take(Key key, KeyTwin? front)
    {
        // Escape only closes and ends things, so it never waits.
        if (key == Key.Escape || !ActsInWorld(front) || uses.Find(use => use.Key == key && use.IsSpent) is not { } spent) return false;
        return spent.IsOwed = true;
    }

    /// <summary>Whether the player pressed the key in a window that has closed a moment ago.</summary>
    public static bool IsHabit(Key key) => uses.Exists(use => use.Key == key && !use.IsOpen);

    /// <summary>To be called once a frame. Returns the keys that are no longer spent, and have been kept down.</summary>
    public static List<Key> Step()
    {
        kept.Clear();
        for (var i = uses.Count - 1; i >= 0; i--)
        {
            var use = uses[i];
            if (use.IsOpen) continue;
            use.ClosedFor += Math.Min(Clock.UnscaledDelta, Pause / 2);
            if (use.IsSpent) continue;
            if (use.IsOwed && Keys.Held(use.Key)) kept.Add(use.Key);
            use.IsOwed = false;
            if (use.ClosedFor >= Habit) uses.RemoveAt(i);
        }
        return kept;
    }
}

/// <summary>Marks components whose buttons open a window.</summary>
public interface IOpensWindow;
