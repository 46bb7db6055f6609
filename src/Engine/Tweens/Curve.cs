namespace Nerrin.Engine;

/// <summary>A point on a curve, with the slopes before and after it.</summary>
public record struct Keyframe(float Time, float Value, float InTangent = 0, float OutTangent = 0);

/// <summary>A smooth line through keys in order of time; level before the first and after the last.</summary>
public sealed class Curve
{
    public Keyframe[] Keys = [];

    public Curve() { }
    public Curve(params Keyframe[] keys) => Keys = keys;

    /// <summary>Creates a curve with straight lines between the points.</summary>
    public static Curve Through(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var keys = new Keyframe[points.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var arriving = i == 0 ? 0 : Slope(points[i - 1], points[i]);
            var leaving = i + 1 == keys.Length ? 0 : Slope(points[i], points[i + 1]);
            keys[i] = new Keyframe(points[i].Time, points[i].Value, arriving, leaving);
        }
        return new Curve(keys);
        static float Slope((float Time, float Value) a, (float Time, float Value) b) => (b.Value - a.Value) / (b.Time - a.Time);
    }

    public float Evaluate(float time)
    {
        if (Keys.Length == 0) return 0;
        if (time <= Keys[0].Time) return Keys[0].Value;
        for (var i = 1; i < Keys.Length; i++)
        {
            if (time >= Keys[i].Time) continue;
            var (a, b) = (Keys[i - 1], Keys[i]);
            var length = b.Time - a.Time;
            var t = (time - a.Time) / length;
            var (t2, t3) = (t * t, t * t * t);
            return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.OutTangent
                + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.InTangent;
        }
        return Keys[^1].Value;
    }
}
