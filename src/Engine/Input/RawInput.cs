namespace Nerrin.Engine;

/// <summary>A key that went down, or else a text as the keyboard layout gives it. Both may repeat, because a key is held.</summary>
/// <param name="IsChord">Whether Control was down, so that the key has typed nothing.</param>
readonly record struct Stroke(Key Key, string Text = "", bool Repeats = false, bool IsChord = false);

/// <summary>
/// What the pointer and the keyboard did since the last frame. The window feeds it; tests and scripted play may, too.
/// Touches and widgets read it; the game does not. Points are pixels from the lower left.
/// </summary>
static class RawInput
{
    public static Vector2 Pointer { get; set; }
    public static bool Left { get; set; }
    /// <summary>
    /// How far the pointer has moved in this frame since the button went down. In a slow frame that is far, and the touch has to begin where the
    /// press was.
    /// </summary>
    public static Vector2 MovedSincePress { get; set; }
    /// <summary>Whether the button, which is down as it was in the last frame, was let go in between. In a slow frame a quick hand does that.</summary>
    public static bool PressedAnew { get; set; }
    /// <summary>Whether the pointer has moved on since the button was let go in this frame, so that it no longer tells where that was.</summary>
    public static bool MovedSinceRelease { get; set; }
    /// <summary>How many notches the wheel has turned since the last frame. Away from the user is positive.</summary>
    public static float Wheel { get; set; }

    /// <summary>Typed text and editing keys for the text field that has the keyboard, in the order in which they came.</summary>
    public static readonly List<Stroke> Strokes = [];

    public static void Type(string text, bool repeats = false) => Strokes.Add(new Stroke(Key.None, text, repeats));
    public static void Strike(Key key, bool repeats = false, bool isChord = false) => Strokes.Add(new Stroke(key, Repeats: repeats, IsChord: isChord));

    internal static void EndFrame()
    {
        Wheel = 0;
        MovedSincePress = default;
        PressedAnew = MovedSinceRelease = false;
        Strokes.Clear();
    }

    internal static void Reset()
    {
        EndFrame();
        Pointer = default;
        Left = false;
        Keys.ReleaseAll();
    }
}
