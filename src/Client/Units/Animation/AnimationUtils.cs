namespace Mox.Utils;

public static class AnimationUtils
{
    public const float ESP = 0.001f;

    public static bool IsFloatEqual(float a, float b) => MathF.Abs(a - b) <= ESP;

    /// <summary>Whether the middle key lies on the straight line between the others, so that the curve can do without it.</summary>
    public static bool IsStraightLinePoint(Keyframe a, Keyframe b, Keyframe c)
    {
        var (before, after) = (b.Time - a.Time, c.Time - b.Time);
        return IsFloatEqual(a.OutTangent, b.InTangent) && IsFloatEqual(b.InTangent, b.OutTangent)
            && IsFloatEqual(c.InTangent, b.OutTangent) && IsFloatEqual((b.Value - a.Value) * after, (c.Value - b.Value) * before)
            && !IsFloatEqual(before, 0) && !IsFloatEqual(after, 0) && IsFloatEqual((b.Value - a.Value) / before, b.InTangent);
    }
}
