using System.Linq;

namespace Nerrin.Engine;

/// <summary>Numbers of the keys that the game asks for; letters are their lower-case character codes.</summary>
public enum Key
{
    None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32, Comma = 44, Period = 46,
    A = 97, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Delete = 127, Up = 273, Down = 274, Right = 275, Left = 276, Insert = 277, Home = 278, End = 279,
    F1 = 282, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Shift = 304, Control = 306, Alt = 308,
}

/// <summary>
/// The keyboard as of this frame. A press has one owner, who takes it from all behind him: a text field, then the window in front, then whoever
/// asks for it in the game. While a text field has the focus, the game sees no keys but the function keys.
/// </summary>
public static class Keys
{
    /// <summary>"Held" are all that are down, "tapped" those that had come up again before their press was seen, and "again" those that then went down once more.</summary>
    static readonly HashSet<Key> held = [], pressed = [], tapped = [], again = [];
    static readonly Dictionary<Key, long> taken = [];
    /// <summary>The keys that went down for something that isn't there, and when: see <see cref="PutOff"/>.</summary>
    static readonly Dictionary<Key, double> strays = [];

    /// <summary>Whether a text field has the keyboard.</summary>
    public static bool Typing { get; internal set; }

    /// <summary>Hears who has taken each press, or why nobody has.</summary>
    public static Action<string>? Journal { get; set; }

    public static bool Held(Key key) => Reaches(key) && held.Contains(key) && !strays.ContainsKey(key);
    /// <summary>Whether the key went down in this frame.</summary>
    public static bool Pressed(Key key) => Reaches(key) && pressed.Contains(key);

    /// <summary>Takes the press from whoever asks for the key later in the frame. False if there is none, or somebody else has taken it.</summary>
    /// <param name="by">Who takes it, or what it does.</param>
    public static bool Take(Key key, string by)
    {
        if (!Pressed(key)) return false;
        Swallow(key, by);
        return true;
    }

    /// <summary>Whether somebody has taken a press of the key since that frame.</summary>
    public static bool WasTaken(Key key, long frame) => taken.TryGetValue(key, out var at) && at >= frame;

    public static bool AnyPressed => pressed.Count > 0;
    public static bool AnyHeld => held.Count > 0;

    /// <summary>The keys that may mean something in the game, have gone down in this frame, and whose press nobody has taken.</summary>
    public static Key[] Left => Typing || !AnyPressed ? [] : [.. pressed.Where(static key => key < Key.Delete)];

    static bool Reaches(Key key) => !Typing || key is >= Key.F1 and <= Key.F12;

    internal static bool RawHeld(Key key) => held.Contains(key);
    internal static Key[] Presses => [.. pressed];
    internal static bool RawPressed(Key key) => pressed.Contains(key);

    /// <summary>Reports between two frames that a key went down or up. Tests and scripted play call it too.</summary>
    public static void Feed(Key key, bool down)
    {
        if (tapped.Remove(key) || !down) Raise(key);
        if (down && held.Add(key)) pressed.Add(key);
    }

    static void Raise(Key key)
    {
        held.Remove(key);
        strays.Remove(key);
    }

    /// <summary>Reports a press. If it is the second since the last frame, it counts in the next one; who types a letter twice presses no button.</summary>
    public static void NotePress(Key key)
    {
        if (!pressed.Contains(key)) Feed(key, true);
        else if (!Typing) again.Add(key);
    }

    /// <summary>
    /// Reports that a key is up now. If it went down only since the last frame, that press still lasts for this frame, and another one may follow in the
    /// next.
    /// </summary>
    public static void NoteUp(Key key)
    {
        if (pressed.Contains(key)) tapped.Add(key);
        else Feed(key, false);
    }

    /// <summary>The same as <see cref="Take"/> for a text field and the buttons, which are asked before the game.</summary>
    internal static void Swallow(Key key, string by)
    {
        if (!pressed.Remove(key)) return;
        taken[key] = Clock.Frame;
        Journal?.Invoke($"{key}: {by}");
    }

    /// <summary>
    /// Takes a key that has typed into a text field and come up again, so that it means nothing to the game if the field loses the keyboard in this frame. One
    /// that is still down may have been pressed after a click into the world, to walk there. The journal doesn't hear what the player writes.
    /// </summary>
    internal static void TakeTyped(Key key)
    {
        if (Reaches(key) || !tapped.Contains(key)) return;
        pressed.Remove(key);
        Raise(key);
    }

    /// <summary>Takes the press, and the key doesn't count as down either, unless it stays so.</summary>
    internal static void PutOff(Key key, string by)
    {
        Swallow(key, by);
        strays[key] = Sight.Now;
    }

    /// <summary>Finds the keys that were put off and are still down a moment later. By now the player means what he sees, so this counts as their press.</summary>
    internal static Key[] TakeUp()
    {
        if (strays.Count == 0) return [];
        Key[] kept = [.. strays.Keys.Where(static key => !Sight.IsNew(strays[key]))];
        foreach (var key in kept) if (strays.Remove(key)) pressed.Add(key);
        return kept;
    }

    internal static void EndFrame()
    {
        pressed.Clear();
        foreach (var key in again)
        {
            Feed(key, false);
            Feed(key, true);
        }
        again.Clear();
    }

    internal static void ReleaseAll() { held.Clear(); pressed.Clear(); tapped.Clear(); again.Clear(); taken.Clear(); strays.Clear(); }
}
