namespace Nerrin.Engine;

/// <summary>Keys that were down before a button or window appeared: the player who holds them meant something else.</summary>
public sealed class StaleKeys
{
    /// <summary>Seconds for which a key must be up to count as let go: some systems report a key that is held as many short presses.</summary>
    const double Rest = 0.08;

    static readonly Dictionary<Key, double> lastDown = [];

    readonly HashSet<Key> keys = [];

    static StaleKeys() => GameLoop.Resetting += lastDown.Clear;

    /// <summary>To be called once a frame. Notes which keys are down.</summary>
    public static void NoteHeld() => Keys.NoteHeld(lastDown);

    public static bool IsUp(Key key) => !Keys.RawHeld(key) && Clock.RealNow - lastDown.GetValueOrDefault(key, double.NegativeInfinity) > Rest;

    public void Begin()
    {
        keys.Clear();
        foreach (var (key, at) in lastDown) if (!IsUp(key) && !IsAnew(key, at)) keys.Add(key);
    }

    /// <summary>Whether the key has gone down in this frame, and nobody has had the press yet: a window that makes room for it brings back the right button.</summary>
    static bool IsAnew(Key key, double lastNoted) => Keys.RawPressed(key) && lastNoted < Clock.RealNow;

    public void Step() => keys.RemoveWhere(static key => IsUp(key) || HasComeUpUnseen(key));

    /// <summary>Whether the key has gone down again in a frame that was so long that it must have been up meanwhile.</summary>
    static bool HasComeUpUnseen(Key key) => Keys.RawPressed(key) && Clock.UnscaledDelta > Rest;

    public void Forget(Key key) => keys.Remove(key);

    public bool Contains(Key key) => keys.Contains(key);
}
