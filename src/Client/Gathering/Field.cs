namespace Mox.Utils;

/// <summary>Geometry of a square around the scene's origin, given by half its side.</summary>
static class Field
{
    /// <summary>The border counts as inside.</summary>
    public static bool Holds(Vector3 point, float half) => MathF.Abs(point.X) <= half && MathF.Abs(point.Z) <= half;

    /// <summary>Where the way from a point inside meets the border; its end when it doesn't.</summary>
    public static Vector3 GetEdgePoint(Vector3 startPt, Vector3 endPt, float half)
    {
        var way = endPt - startPt;
        var met = startPt + way * MathF.Min(1, MathF.Min(ShareInside(startPt.X, way.X), ShareInside(startPt.Z, way.Z)));
        // Rounding must not leave it outside.
        return met with { X = Math.Clamp(met.X, -half, half), Z = Math.Clamp(met.Z, -half, half) };

        float ShareInside(float at, float by) => by == 0 ? 1 : (MathF.CopySign(half, by) - at) / by;
    }

    /// <summary>Anywhere inside, in whole metres.</summary>
    public static Vector3 AnyPoint(int half) => new(Random.Shared.Next(-half, half), 0, Random.Shared.Next(-half, half));
}
