using System.Text;

namespace Nerrin.Engine;

/// <summary>
/// What the pointer and the keyboard did since the last frame. The window feeds it; tests and scripted play may, too.
/// Touches and widgets read it; the game does not. Points are pixels from the lower left.
/// </summary>
static class RawInput
{
    public static Vector2 Pointer { get; set; }
    public static bool Left { get; set; }
    /// <summary>Notches since the last frame, away from the user is positive.</summary>
    public static float Wheel { get; set; }

    /// <summary>Characters typed since the last frame, as the keyboard layout gives them.</summary>
    public static readonly StringBuilder Text = new();

    /// <summary>Keys that went down or repeat while held: what an editing field wants.</summary>
    public static readonly List<Key> Strokes = [];

    internal static void EndFrame()
    {
        Wheel = 0;
        Text.Clear();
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
