namespace Mox.AI;

// The edge of the field, where a fleeing enemy has to stop. Heights don't count.
partial class EnemyAI
{
    /// <summary>Half the side of the square in which the enemy may flee, which is a little larger than the field for heroes.</summary>
    float EscapeHalf => GetFieldEdgeHalf() + (enemyAICfg?.OutFieldRange ?? 0);

    public int GetFieldEdgeHalf() => Self.GetFieldEdgeHalf();
    public bool IsOutOfEdge(Vector3 pt) => !Field.Holds(pt, EscapeHalf);

    /// <summary>Where an enemy that starts inside the square would cross its edge, or the end of the path if it stays inside.</summary>
    public Vector3 GetEdgePoint(Vector3 startPt, Vector3 endPt) => GetEdgePoint(startPt, endPt, EscapeHalf);

    internal static Vector3 GetEdgePoint(Vector3 startPt, Vector3 endPt, float half)
    {
        ReadOnlySpan<Vector3> corners = [new(-half, 0, half), new(half, 0, half), new(half, 0, -half), new(-half, 0, -half)];
        for (var i = 0; i < corners.Length && !Field.Holds(endPt, half); i++)
        {
            Vector3 from = corners[i], to = corners[(i + 1) % corners.Length];
            if (IsLineIntersect(startPt, endPt, from, to)) endPt = GetLineIntersect(startPt, endPt, from, to);
        }
        // Rounding must not put the point outside the square, or let the path slip out at a corner.
        return endPt with { X = Math.Clamp(endPt.X, -half, half), Z = Math.Clamp(endPt.Z, -half, half) };
    }

    /// <summary>Whether the lines from a to b and from c to d cross or touch. Parallel lines never do.</summary>
    public static bool IsLineIntersect(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        ShareUntil(a, b, c, d) is >= 0 and <= 1 && ShareUntil(c, d, a, b) is >= 0 and <= 1;

    public static Vector3 GetLineIntersect(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        Vector3.Lerp(a, b, ShareUntil(a, b, c, d)) with { Y = 0 };

    /// <summary>How far along the line from a to b it meets the line through c and d, as a fraction; not finite if the two are parallel.</summary>
    static float ShareUntil(Vector3 a, Vector3 b, Vector3 c, Vector3 d) => Vector3.Cross(c - a, d - c).Y / Vector3.Cross(b - a, d - c).Y;
}
