using System.Numerics;

namespace Jq.ConfigGen;

/// <summary>The distance to somebody, as all ranges are measured: up to the edge of his body. Client and server measure alike.</summary>
public static class Reach
{
    public static float To(Vector3 from, Vector3 middle, float radius) => Vector3.Distance(from, middle) - radius;
    public static float To(Vector2 from, Vector2 middle, float radius) => Vector2.Distance(from, middle) - radius;
}
