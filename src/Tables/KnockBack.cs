using System;
using System.Numerics;

namespace Jq.ConfigGen;

/// <summary>Where a blow pushes the fighter that it hits. Client and server use the same rule.</summary>
public static class KnockBack
{
    /// <summary>A pushed hero stops this many metres inside the field's edge. Beyond the edge, he would leave for the map.</summary>
    const float Margin = 1;
    const float Stride = 0.1f;

    /// <summary>How many metres a body may overlap an obstacle. Without this, nobody could be pushed along a wall that he is touching.</summary>
    public const float Give = 0.05f;

    /// <summary>Where the pushed body comes to rest: at the end of its path, or in front of an obstacle. Points are x and z.</summary>
    /// <param name="edge">The distance from the field's centre to its edge; 0 if it is unknown.</param>
    /// <param name="isFree">Whether the body can go from one point to another close by.</param>
    public static Vector2 End(Vector2 from, Vector2 way, float edge, Func<Vector2, Vector2, bool> isFree)
    {
        var strides = (int)MathF.Ceiling(way.Length() / Stride);
        var at = from;
        for (var i = 1; i <= strides; i++)
        {
            var next = from + way * i / strides;
            var leaves = edge > 0 && Out(next) > edge - Margin && Out(next) > Out(at);
            if (leaves || !isFree(at, next)) break;
            at = next;
        }
        return at;
    }

    static float Out(Vector2 at) => Math.Max(Math.Abs(at.X), Math.Abs(at.Y));
}
