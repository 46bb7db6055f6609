namespace Mox.Manager;

/// <summary>The geometry of the view around a hero, in degrees and world units.</summary>
static class CameraOrbit
{
    const float LowestLook = 0.2f;

    /// <summary>From the anchor to the camera.</summary>
    public static Vector3 Offset(float distance, float verticalAngle, float horizonAngle)
    {
        var (sinV, cosV) = MathF.SinCos(verticalAngle * Angles.ToRadians);
        var (sinH, cosH) = MathF.SinCos(horizonAngle * Angles.ToRadians);
        return new Vector3(cosV * distance * cosH, sinV * distance, cosV * distance * sinH);
    }

    /// <summary>How far above the anchor the camera looks: near the head from close by, near the feet from afar.</summary>
    public static float LookHeight(float distance) => MathF.Max(LowestLook, (distance - 6.5f) / -21 + 1);

    /// <summary>The share of the way that smoothing covers in a frame.</summary>
    public static Vector3 Approach(Vector3 current, Vector3 target, float speed, float deltaTime) =>
        current + (target - current) * MathF.Min(1, speed * deltaTime);

    /// <summary>An angle in [0, mod).</summary>
    public static float Positive(float angle, float mod) => (angle % mod + mod) % mod;

    /// <summary>The target, turned by a full circle where that makes the way shorter.</summary>
    public static float Nearest(float from, float to) => to - from > 180 ? to - 360 : to - from < -180 ? to + 360 : to;
}
