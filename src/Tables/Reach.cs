using System;
using System.Numerics;

namespace Jq.ConfigGen;

/// <summary>The distance to someone, as all ranges are measured: up to the edge of his body. Client and server measure alike.</summary>
public static class Reach
{
    public static float To(Vector3 from, Vector3 middle, float radius) => Vector3.Distance(from, middle) - radius;
    public static float To(Vector2 from, Vector2 middle, float radius) => Vector2.Distance(from, middle) - radius;

    /// <summary>Things can be taken out of an open box from this many metres farther away than it can be selected.</summary>
    public const float BesideBox = 2;

    /// <summary>How close someone comes to a place on a straight path from one point to another.</summary>
    public static float Passing(Vector2 place, Vector2 from, Vector2 to)
    {
        var way = to - from;
        return Vector2.Distance(place, from + way * (way == default ? 0 : Math.Clamp(Vector2.Dot(place - from, way) / way.LengthSquared(), 0, 1)));
    }
}
