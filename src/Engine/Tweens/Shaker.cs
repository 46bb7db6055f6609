namespace Nerrin.Engine;

/// <summary>
/// A single shake, which grows and then fades. At full strength it moves by the influences times the magnitude, in degrees and metres.
/// </summary>
public sealed class Shake
{
    public required float Magnitude, Roughness, FadeIn, FadeOut;
    public Vector3 PositionInfluence = new(0.15f), RotationInfluence = Vector3.One;

    internal readonly float Seed = Dice.ForLooks.NextSingle() * 1000;
    internal float Time;

    /// <summary>How strong the shake is now: it rises during the fade-in, and falls during the fade-out.</summary>
    internal float Strength => Time < FadeIn ? Time / FadeIn : Time < FadeIn + FadeOut ? 1 - (Time - FadeIn) / FadeOut : 0;
}

/// <summary>Moves its own object by the sum of its shakes. While there are none, the object stays exactly at rest.</summary>
public sealed class Shaker : Component
{
    readonly List<Shake> shakes = [];

    /// <summary>The shaker steps before the camera, which copies this object's position.</summary>
    public override int StepOrder => 900;

    public bool Shaking => shakes.Count > 0;

    public Shake ShakeOnce(float magnitude, float roughness, float fadeIn, float fadeOut)
    {
        var shake = new Shake { Magnitude = magnitude, Roughness = roughness, FadeIn = fadeIn, FadeOut = fadeOut };
        shakes.Add(shake);
        return shake;
    }

    public override void FrameStep()
    {
        if (shakes.Count == 0) return;
        Vector3 position = default, angles = default;
        foreach (var shake in shakes)
        {
            shake.Time += Clock.Delta;
            var at = shake.Seed + shake.Time * shake.Roughness;
            var size = shake.Magnitude * shake.Strength;
            position += size * shake.PositionInfluence * new Vector3(Noise(at), Noise(at + 100), Noise(at + 200));
            angles += size * shake.RotationInfluence * new Vector3(Noise(at + 300), Noise(at + 400), Noise(at + 500));
        }
        shakes.RemoveAll(static s => s.Time >= s.FadeIn + s.FadeOut);
        Transform.LocalPosition = shakes.Count == 0 ? Vector3.Zero : position;
        Transform.LocalRotation = shakes.Count == 0 ? Quaternion.Identity : Angles.FromEuler(angles);
    }

    /// <summary>A smooth random line between -1 and 1, which always has the same value at the same place.</summary>
    static float Noise(float at)
    {
        var whole = MathF.Floor(at);
        return float.Lerp(Dot((int)whole), Dot((int)whole + 1), Ease.Smooth(at - whole));

        static float Dot(int i)
        {
            var n = (uint)i * 747796405u + 2891336453u;
            n = ((n >> (int)((n >> 28) + 4)) ^ n) * 277803737u;
            return ((n >> 22) ^ n) / (float)uint.MaxValue * 2 - 1;
        }
    }
}
