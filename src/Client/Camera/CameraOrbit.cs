namespace Mox.Manager;

/// <summary>The geometry of the view around a hero, in degrees and world units.</summary>
static class CameraOrbit
{
    const float LowestLook = 0.2f;

    /// <summary>The way from the anchor to the camera.</summary>
    public static Vector3 Offset(float distance, float verticalAngle, float horizonAngle)
    {
        var (sinV, cosV) = MathF.SinCos(verticalAngle * Angles.ToRadians);
        var (sinH, cosH) = MathF.SinCos(horizonAngle * Angles.ToRadians);
        return new Vector3(cosV * distance * cosH, sinV * distance, cosV * distance * sinH);
    }

    /// <summary>How far above the anchor the camera looks: near the head from close by, near the feet from afar.</summary>
    public static float LookHeight(float distance) => MathF.Max(LowestLook, (distance - 6.5f) / -21 + 1);

    /// <summary>An angle in [0, mod).</summary>
    public static float Positive(float angle, float mod) => (angle % mod + mod) % mod;

    /// <summary>The target angle, give or take full circles, that is nearest to an angle in [0, 360).</summary>
    public static float Nearest(float from, float target)
    {
        var to = Positive(target, 360);
        return (to - from) switch { > 180 => to - 360, < -180 => to + 360, _ => to };
    }
}
