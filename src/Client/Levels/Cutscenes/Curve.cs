namespace Mox.Cutscenes;

/// <summary>A smooth path through its object's children. Moving from one child to the next always takes the same time, however far apart they are.</summary>
public sealed class Curve : Component
{
    Transform[]? known;

    /// <summary>The children on the path. The first and the last are listed twice, since each section also needs a point before and after it.</summary>
    public Transform[] points
    {
        get
        {
            if (known == null) UpdatePoints();
            return known!;
        }
    }

    Vector3[] Places => Array.TrueForAll(points, point => point.Object.Alive()) ? Array.ConvertAll(points, point => point.Position) : [];

    public override void FrameStep() => UpdatePoints();

    public void UpdatePoints()
    {
        if (Transform.ChildCount == 0) new SceneObject("Point0", Transform).AddComponent<CurvePoint>();
        var children = Transform.Children;
        if (known?.Length == children.Count + 2 && known.Skip(1).SkipLast(1).SequenceEqual(children)) return;
        known = [children[0], .. children, children[^1]];
        foreach (var (i, child) in children.Index()) child.Name = $"Point{i + 1}";
    }

    public Vector3 GetPosition(float pos) => GetPosition(pos, clamp: true);

    public Vector3 GetPosition(float pos, bool clamp) =>
        Places is { Length: > 0 and < 4 } few ? few[0] : Interpolate(Places, clamp ? Math.Clamp(pos, 0, 1) : pos);

    /// <summary>
    /// The point at a share of the way (0 to 1) along a uniform Catmull-Rom spline. Zero if the share is below 0, or if there are fewer than four positions.
    /// </summary>
    public static Vector3 Interpolate(Vector3[] positions, float pos)
    {
        if (positions.Length < 4 || !(pos >= 0)) return Vector3.Zero;
        var along = pos * (positions.Length - 3);
        var i = (int)Math.Min(along, positions.Length - 4);
        var (u, a, b, c, d) = (along - i, positions[i], positions[i + 1], positions[i + 2], positions[i + 3]);
        return 0.5f * ((-a + 3 * b - 3 * c + d) * u * u * u + (2 * a - 5 * b + 4 * c - d) * u * u + (c - a) * u + 2 * b);
    }

    /// <summary>The path's length, measured in straight lines from point to point.</summary>
    public float GetLength() => Places.Zip(Places.Skip(1), Vector3.Distance).Sum();

    public Vector3 GetForwardNormal(float p, float sampleDist)
    {
        if (GetLength() is not (> 0 and var length)) return Vector3.Zero;
        var here = GetPosition(p);
        // The path's direction here is halfway between the direction from the previous point and the one to the next.
        return Unit(Unit(GetPosition(p + sampleDist / length) - here) + Unit(here - GetPosition(p - sampleDist / length)));
    }

    internal static Vector3 Unit(Vector3 v) => v.LengthSquared() < 1e-12f ? Vector3.Zero : Vector3.Normalize(v);
}

public sealed class CurvePoint : Component;
