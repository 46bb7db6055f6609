using System;
using System.Numerics;

namespace Jq.ConfigGen;

/// <summary>The distance to somebody, as all ranges are measured: up to the edge of his body. Client and server measure alike.</summary>
public static class Reach
{
    public static float To(Vector3 from, Vector3 middle, float radius) => Vector3.Distance(from, middle) - radius;
    public static float To(Vector2 from, Vector2 middle, float radius) => Vector2.Distance(from, middle) - radius;

    /// <summary>Things can be taken out of an open box from so many metres farther off than it can be chosen.</summary>
    public const float BesideBox = 2;

    /// <summary>How near somebody comes to a place on his straight way from one point to another.</summary>
    public static float Passing(Vector2 place, Vector2 from, Vector2 to)
    {
        var way = to - from;
        return Vector2.Distance(place, from + way * (way == default ? 0 : Math.Clamp(Vector2.Dot(place - from, way) / way.LengthSquared(), 0, 1)));
    }
}
