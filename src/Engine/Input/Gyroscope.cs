namespace Nerrin.Engine;

/// <summary>Stands in for a tilting device, which a desktop doesn't have: moving the pointer tilts the imaginary device.</summary>
public static class Gyroscope
{
    /// <summary>By how many radians the device turns when the pointer moves as far as the window is high.</summary>
    const float Turn = 0.35f;

    static Vector2? last;

    public static bool Enabled { get; set; }

    /// <summary>How fast the device turns in this frame, in radians a second about the screen's axes.</summary>
    public static Vector3 RotationRate { get; private set; }

    internal static void Step()
    {
        var way = (RawInput.Pointer - last ?? Vector2.Zero) * Turn / Math.Max(1, Screen.Height);
        RotationRate = Enabled && Clock.UnscaledDelta > 0 ? new Vector3(way.Y, -way.X, 0) / Clock.UnscaledDelta : Vector3.Zero;
        last = Enabled ? RawInput.Pointer : null;
    }
}
