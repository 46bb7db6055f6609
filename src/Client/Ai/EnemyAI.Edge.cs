namespace Mox.AI;

// The border of the field, at which a run ends. Heights don't count.
partial class EnemyAI
{
    /// <summary>It may run a little beyond the field that heroes walk in.</summary>
    float EscapeHalf => GetFieldEdgeHalf() + (enemyAICfg?.OutFieldRange ?? 0);

    public int GetFieldEdgeHalf() => Self.GetFieldEdgeHalf();
    public bool IsOutOfEdge(Vector3 pt) => !Field.Holds(pt, EscapeHalf);

    /// <summary>Where the way from a point inside meets the border; its end when it doesn't.</summary>
    public Vector3 GetEdgePoint(Vector3 startPt, Vector3 endPt) => GetEdgePoint(startPt, endPt, EscapeHalf);

    internal static Vector3 GetEdgePoint(Vector3 startPt, Vector3 endPt, float half)
    {
        ReadOnlySpan<Vector3> corners = [new(-half, 0, half), new(half, 0, half), new(half, 0, -half), new(-half, 0, -half)];
        for (var i = 0; i < corners.Length && !Field.Holds(endPt, half); i++)
        {
            Vector3 from = corners[i], to = corners[(i + 1) % corners.Length];
            if (IsLineIntersect(startPt, endPt, from, to)) endPt = GetLineIntersect(startPt, endPt, from, to);
        }
        // Rounding must not leave it outside, nor let it slip through a corner.
        return endPt with { X = Math.Clamp(endPt.X, -half, half), Z = Math.Clamp(endPt.Z, -half, half) };
    }

    /// <summary>Whether the stretches a-b and c-d cross or touch. Parallel ones never do.</summary>
    public static bool IsLineIntersect(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        ShareUntil(a, b, c, d) is >= 0 and <= 1 && ShareUntil(c, d, a, b) is >= 0 and <= 1;

    /// <summary>Where two stretches that cross do so, on the ground.</summary>
    public static Vector3 GetLineIntersect(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        Vector3.Lerp(a, b, ShareUntil(a, b, c, d)) with { Y = 0 };

    /// <summary>How much of the way from a to b lies before the line through c and d; not finite when it runs along that line.</summary>
    static float ShareUntil(Vector3 a, Vector3 b, Vector3 c, Vector3 d) => Vector3.Cross(c - a, d - c).Y / Vector3.Cross(b - a, d - c).Y;
}
