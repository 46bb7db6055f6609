using System.Linq;

namespace Nerrin.Engine;

/// <summary>Numbers of the keys that the game asks for; letters are their lower-case character codes.</summary>
public enum Key
{
    None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32, Comma = 44, Period = 46,
    Digit0 = 48, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    A = 97, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Delete = 127, Up = 273, Down = 274, Right = 275, Left = 276, Insert = 277, Home = 278, End = 279,
    F1 = 282, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Shift = 304, Control = 306, Alt = 308,
}

/// <summary>
/// The keyboard in the current frame. Each press goes to only one taker: a text field comes first, then the window in front, then whatever in the
/// game asks for the key. While a text field has the focus, the game sees only the function keys.
/// </summary>
public static class Keys
{
    /// <summary>
    /// "Held": all keys that are down. "Tapped": those that were released before their press was seen. "Again": those that then went down once more.
    /// </summary>
    static readonly HashSet<Key> held = [], pressed = [], tapped = [], again = [];
    static readonly Dictionary<Key, long> taken = [];
    /// <summary>The keys that went down for something that isn't there, and when: see <see cref="PutOff"/>.</summary>
    static readonly Dictionary<Key, double> strays = [];

    /// <summary>Whether a text field has the keyboard.</summary>
    public static bool Typing { get; internal set; }

    /// <summary>Called with what has taken each press, or why nothing has.</summary>
    public static Action<string>? Journal { get; set; }

    public static bool Held(Key key) => Reaches(key) && held.Contains(key) && !strays.ContainsKey(key);
    /// <summary>Whether the key went down in this frame.</summary>
    public static bool Pressed(Key key) => Reaches(key) && pressed.Contains(key);

    /// <summary>
    /// Takes the press, so that nothing that asks for the key later in the frame gets it. Returns false if there is no press, or something else has taken it.
    /// </summary>
    /// <param name="by">What takes the press, or what it does.</param>
    public static bool Take(Key key, string by)
    {
        if (!Pressed(key)) return false;
        Swallow(key, by);
        return true;
    }

    /// <summary>Whether something has taken a press of the key since that frame.</summary>
    public static bool WasTaken(Key key, long frame) => taken.TryGetValue(key, out var at) && at >= frame;

    public static bool AnyPressed => pressed.Count > 0;
    public static bool AnyHeld => held.Count > 0;

    /// <summary>The keys that went down in this frame, may mean something in the game, and haven't been taken by anything.</summary>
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

    /// <summary>
    /// Reports a press. If it is the second one since the last frame, it counts in the next frame. While a text field has the keyboard it doesn't
    /// count: a letter typed twice must not press any button.
    /// </summary>
    public static void NotePress(Key key)
    {
        if (!pressed.Contains(key)) Feed(key, true);
        else if (!Typing) again.Add(key);
    }

    /// <summary>
    /// Reports that a key is now up. If it went down since the last frame, the press still lasts for this frame, and another one may follow in the next.
    /// </summary>
    public static void NoteUp(Key key)
    {
        if (pressed.Contains(key)) tapped.Add(key);
        else Feed(key, false);
    }

    /// <summary>Does the same as <see cref="Take"/> for a text field and for buttons, which come before the game.</summary>
    internal static void Swallow(Key key, string by)
    {
        if (!pressed.Remove(key)) return;
        taken[key] = Clock.Frame;
        Journal?.Invoke($"{key}: {by}");
    }

    /// <summary>
    /// Takes a key that typed something into a text field and is up again, so that it means nothing to the game if the field loses the keyboard in this
    /// frame. A key that is still down may have been pressed after a click into the world, to walk there. The journal isn't told what the player types.
    /// </summary>
    internal static void TakeTyped(Key key)
    {
        if (Reaches(key) || !tapped.Contains(key)) return;
        pressed.Remove(key);
        Raise(key);
    }

    /// <summary>Takes the press, and stops the key from counting as down until it has been held for a moment.</summary>
    internal static void PutOff(Key key, string by)
    {
        Swallow(key, by);
        strays[key] = Sight.Now;
    }

    /// <summary>
    /// Finds the keys that were put off and are still down a moment later. By now the player must mean what he sees, so this counts as a new press.
    /// </summary>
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
