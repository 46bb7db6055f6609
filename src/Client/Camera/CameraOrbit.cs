namespace Mox.Manager;

/// <summary>The geometry of the view around a hero, in degrees and world units.</summary>
static class CameraOrbit
{
    const float LowestLook = 0.2f;

    /// <summary>The camera's offset from the point that it orbits.</summary>
    public static Vector3 Offset(float distance, float verticalAngle, float horizonAngle)
    {
        var (sinV, cosV) = MathF.SinCos(verticalAngle * Angles.ToRadians);
        var (sinH, cosH) = MathF.SinCos(horizonAngle * Angles.ToRadians);
        return new Vector3(cosV * distance * cosH, sinV * distance, cosV * distance * sinH);
    }

    /// <summary>How far above the orbited point the camera looks: near the hero's head when the camera is close, and near his feet when it is far away.</summary>
    public static float LookHeight(float distance) => MathF.Max(LowestLook, (distance - 6.5f) / -21 + 1);

    /// <summary>The same angle, in the range from 0 to below <paramref name="mod"/>.</summary>
    public static float Positive(float angle, float mod) => (angle % mod + mod) % mod;

    /// <summary>The target angle, plus or minus a full circle, so that the turn from the first angle is the shortest.</summary>
    public static float Nearest(float from, float target)
    {
        var to = Positive(target, 360);
        return (to - from) switch { > 180 => to - 360, < -180 => to + 360, _ => to };
    }
}
