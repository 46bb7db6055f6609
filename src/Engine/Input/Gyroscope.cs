namespace Nerrin.Engine;

/// <summary>A desktop can't be tilted, so the pointer stands in: moving it turns the device, as if it were grasped there.</summary>
public static class Gyroscope
{
    /// <summary>Radians for a way as long as the window is high.</summary>
    const float Turn = 0.35f;

    static Vector2? last;

    public static bool Enabled { get; set; }

    /// <summary>Radians a second about the screen's axes, in this frame.</summary>
    public static Vector3 RotationRate { get; private set; }

    internal static void Step()
    {
        var way = (RawInput.Pointer - last ?? Vector2.Zero) * Turn / Math.Max(1, Screen.Height);
        RotationRate = Enabled && Clock.UnscaledDelta > 0 ? new Vector3(way.Y, -way.X, 0) / Clock.UnscaledDelta : Vector3.Zero;
        last = Enabled ? RawInput.Pointer : null;
    }
}
