namespace Nerrin.Engine;

/// <summary>A key that went down, or text as the keyboard layout produces it. Both may be repeats, because the key is being held.</summary>
/// <param name="IsChord">Whether Control was down, so that the key has typed nothing.</param>
readonly record struct Keystroke(Key Key, string Text = "", bool Repeats = false, bool IsChord = false);

/// <summary>
/// What the pointer and the keyboard did since the last frame. The window feeds it, and so may tests and scripted play. Touches and widgets read it;
/// the game doesn't. Points are pixels from the lower left.
/// </summary>
static class RawInput
{
    public static Vector2 Pointer { get; set; }
    public static bool Left { get; set; }
    /// <summary>
    /// How far the pointer has moved in this frame since the button went down. In a slow frame that can be far, and the touch has to
    /// begin where the button was pressed.
    /// </summary>
    public static Vector2 MovedSincePress { get; set; }
    /// <summary>Whether the button, which is down now and was down in the last frame, was released in between. In a slow frame, quick fingers can do that.</summary>
    public static bool PressedAnew { get; set; }
    /// <summary>Whether the pointer has moved since the button was released in this frame, so that it no longer shows where that was.</summary>
    public static bool MovedSinceRelease { get; set; }
    /// <summary>How many notches the wheel has turned since the last frame. Away from the user is positive.</summary>
    public static float Wheel { get; set; }

    /// <summary>Typed text and editing keys for the text field that has the keyboard, in the order in which they came.</summary>
    public static readonly List<Keystroke> Keystrokes = [];

    public static void Type(string text, bool repeats = false) => Keystrokes.Add(new Keystroke(Key.None, text, repeats));
    public static void Strike(Key key, bool repeats = false, bool isChord = false) => Keystrokes.Add(new Keystroke(key, Repeats: repeats, IsChord: isChord));

    internal static void EndFrame()
    {
        Wheel = 0;
        MovedSincePress = default;
        PressedAnew = MovedSinceRelease = false;
        Keystrokes.Clear();
    }

    internal static void Reset()
    {
        EndFrame();
        Pointer = default;
        Left = false;
        Keys.ReleaseAll();
    }
}
