namespace Nerrin.Engine;

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>Finds where rays meet simple shapes that aren't colliders. The rays' directions have length 1.</summary>
public static class Rays
{
    /// <summary>The point where the ray meets the plane, from either side.</summary>
    public static bool HitsPlane(this Ray ray, Vector3 onPlane, Vector3 normal, out Vector3 point)
    {
        var speed = Vector3.Dot(ray.Direction, normal);
        var distance = MathF.Abs(speed) < 1e-6f ? -1 : Vector3.Dot(onPlane - ray.Origin, normal) / speed;
        point = distance >= 0 ? ray.At(distance) : default;
        return distance >= 0;
    }

    /// <summary>Whether the ray hits the box, and at which distance: 0 if it starts inside.</summary>
    public static bool Hits(this Ray ray, Bounds box, out float distance)
    {
        distance = 0;
        return box.Contains(ray.Origin) || Enter(ray.Origin, ray.Direction, box.Min, box.Max, out distance, out _);
    }

    /// <summary>Finds where a ray from outside enters a box whose sides are parallel to the axes, and the normal of that side.</summary>
    internal static bool Enter(Vector3 from, Vector3 way, Vector3 min, Vector3 max, out float distance, out Vector3 side)
    {
        var leave = float.MaxValue;
        distance = -1;
        side = default;
        for (var i = 0; i < 3; i++)
        {
            if (MathF.Abs(way[i]) < 1e-8f)
            {
                if (from[i] < min[i] || from[i] > max[i]) return false;
                continue;
            }
            var (near, far) = ((min[i] - from[i]) / way[i], (max[i] - from[i]) / way[i]);
            if (near > far) (near, far) = (far, near);
            if (near > distance)
            {
                distance = near;
                side = default;
                side[i] = way[i] > 0 ? -1 : 1;
            }
            leave = Math.Min(leave, far);
        }
        return distance >= 0 && distance <= leave;
    }
}
