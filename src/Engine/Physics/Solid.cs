/*
 * Tells whether two solids overlap, how far a point is from one, and where a ray enters it. Boxes
 * and capsules share the same fields, and isBox decides how these are read. Overlaps chooses a
 * test by the pair: separating axes for two boxes, a search along the axis for a capsule and a
 * box, nearest points of the axes for two capsules. Raycast treats a box in its own frame, and a
 * capsule as two balls and a tube. Ray directions must have length 1, or the distances come out
 * wrong.
 */
namespace Nerrin.Engine;

/// <summary>A box or a capsule (a ball is a short one) in the world.</summary>
readonly struct Solid
{
    // A capsule runs from a to b; a box has its centre in a, and half its size in b.
    readonly Vector3 a, b;
    readonly float radius;
    /// <summary>
    /// Turns a box's own axes into the world's. It must have length 1, because ToBox undoes it with
    /// the conjugate.
    /// </summary>
    readonly Quaternion turn;
    readonly bool isBox;

    Solid(Vector3 a, Vector3 b, float radius, Quaternion turn, bool isBox) =>
        (this.a, this.b, this.radius, this.turn, this.isBox) = (a, b, radius, turn, isBox);

    public static Solid Capsule(Vector3 from, Vector3 to, float radius) => new(from, to, radius, Quaternion.Identity, false);
    public static Solid Ball(Vector3 center, float radius) => Capsule(center, center, radius);
    public static Solid Box(Vector3 center, Vector3 half, Quaternion turn) => new(center, half, 0, turn, true);

    public Bounds Bounds
    {
        get
        {
            if (!isBox) return new Bounds(Vector3.Min(a, b), Vector3.Max(a, b)).Grow(radius);
            var m = Matrix4x4.CreateFromQuaternion(turn);
            // Set after the rotation, so the box turns around its own centre and then moves to a.
            m.Translation = a;
            return new Bounds(-b, b).Transformed(m);
        }
    }

    /// <summary>The distance of a point from the solid; 0 inside.</summary>
    public float Distance(Vector3 point)
    {
        if (!isBox) return Math.Max(0, Vector3.Distance(point, OnSegment(a, b, point)) - radius);
        // In the box's frame, clamping gives the nearest point: with half size 1, (3, 0, 0) clamps
        // to (1, 0, 0), at distance 2. Turning keeps lengths, so this holds in the world too.
        var p = ToBox(point);
        return Vector3.Distance(p, Vector3.Clamp(p, -b, b));
    }

    public bool Overlaps(in Solid other)
    {
        if (isBox && other.isBox) return BoxesOverlap(this, other);
        // Swaps the two so that the capsule does the search. The other one isn't a box here, so
        // this calls back only once.
        if (isBox) return other.Overlaps(this);
        if (other.isBox) return DistanceToBox(other) <= radius;
        return SegmentDistance(a, b, other.a, other.b) <= radius + other.radius;
    }

    Vector3 ToBox(Vector3 point) => Vector3.Transform(point - a, Quaternion.Conjugate(turn));

    static Vector3 OnSegment(Vector3 a, Vector3 b, Vector3 point)
    {
        var way = b - a;
        var length = way.LengthSquared();
        // A ball has no length to divide by, so its centre is the answer.
        return length < 1e-12f ? a : a + way * Math.Clamp(Vector3.Dot(point - a, way) / length, 0, 1);
    }

    /// <summary>
    /// The distance from this capsule's axis to a box. Along the axis the distance has only one minimum, so the search can keep narrowing the range around it.
    /// </summary>
    float DistanceToBox(in Solid box)
    {
        var (low, high) = (0f, 1f);
        // Each round keeps two thirds of the range, so 24 leave about 0.00006 of the axis. A ball
        // has nothing to search.
        for (var i = 0; i < 24 && a != b; i++)
        {
            var (p, q) = (low + (high - low) / 3, high - (high - low) / 3);
            if (box.Distance(Vector3.Lerp(a, b, p)) <= box.Distance(Vector3.Lerp(a, b, q))) high = q;
            else low = p;
        }
        return box.Distance(Vector3.Lerp(a, b, (low + high) / 2));
    }

    static float SegmentDistance(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        var (u, v, w) = (b - a, d - c, a - c);
        float uu = Vector3.Dot(u, u), uv = Vector3.Dot(u, v), vv = Vector3.Dot(v, v), uw = Vector3.Dot(u, w), vw = Vector3.Dot(v, w);
        var parallel = uu * vv - uv * uv;
        // For parallel axes or a ball the divisor is near 0, so any start will do: the last line
        // moves it to the point nearest to the one found on the second axis.
        var s = parallel > 1e-9f ? Math.Clamp((uv * vw - vv * uw) / parallel, 0, 1) : 0;
        var onSecond = OnSegment(c, d, a + u * s);
        return Vector3.Distance(OnSegment(a, b, onSecond), onSecond);
    }

    /// <summary>Two boxes don't overlap if they are separated along an axis of either, or along one at right angles to an axis of each.</summary>
    static bool BoxesOverlap(in Solid p, in Solid q)
    {
        Span<Vector3> axes = stackalloc Vector3[15];
        for (var i = 0; i < 3; i++)
        {
            axes[i] = Vector3.Transform(Unit(i), p.turn);
            axes[3 + i] = Vector3.Transform(Unit(i), q.turn);
        }
        for (var i = 0; i < 9; i++) axes[6 + i] = Vector3.Cross(axes[i / 3], axes[3 + i % 3]);
        foreach (var axis in axes)
        {
            // Parallel edges give a cross product near 0, whose direction is only rounding noise.
            if (axis.LengthSquared() < 1e-8f) continue;
            float reach = 0;
            for (var i = 0; i < 3; i++)
                reach += p.b[i] * MathF.Abs(Vector3.Dot(axes[i], axis)) + q.b[i] * MathF.Abs(Vector3.Dot(axes[3 + i], axis));
            // The axes needn't have length 1, since both sides grow with it. Boxes that just touch
            // overlap: with half sizes 0.5 and centres 1 apart, 1 > 1 is false.
            if (MathF.Abs(Vector3.Dot(q.a - p.a, axis)) > reach) return false;
        }
        return true;
        static Vector3 Unit(int i) => i == 0 ? Vector3.UnitX : i == 1 ? Vector3.UnitY : Vector3.UnitZ;
    }

    public bool Raycast(Ray ray, float max, out float distance, out Vector3 normal) =>
        (isBox ? RayToBox(ray, out distance, out normal) : RayToCapsule(ray, out distance, out normal)) && distance <= max;

    bool RayToBox(Ray ray, out float distance, out Vector3 normal)
    {
        var (from, way) = (ToBox(ray.Origin), Vector3.Transform(ray.Direction, Quaternion.Conjugate(turn)));
        var inside = Rays.Enter(from, way, -b, b, out distance, out var side);
        normal = Vector3.Transform(side, turn);
        return inside;
    }

    bool RayToCapsule(Ray ray, out float distance, out Vector3 normal)
    {
        normal = default;
        distance = float.MaxValue;
        // A ray that starts inside hits nothing.
        if (Distance(ray.Origin) <= 0) return false;
        RayToBall(ray, a, ref distance);
        // A ball must skip the tube, whose axis would be a zero vector that can't be normalized.
        if (a != b)
        {
            RayToBall(ray, b, ref distance);
            RayToTube(ray, ref distance);
        }
        if (distance == float.MaxValue) return false;
        var point = ray.At(distance);
        normal = Vector3.Normalize(point - OnSegment(a, b, point));
        return true;
    }

    void RayToBall(Ray ray, Vector3 center, ref float nearest)
    {
        var to = ray.Origin - center;
        var half = Vector3.Dot(to, ray.Direction);
        // For radius 1 and a centre 5 straight ahead, half is -5 and root is 1, so the ray enters
        // at 5 - 1 = 4. A negative root is a miss.
        var root = half * half - to.LengthSquared() + radius * radius;
        if (root >= 0 && -half - MathF.Sqrt(root) is >= 0 and var t && t < nearest) nearest = t;
    }

    void RayToTube(Ray ray, ref float nearest)
    {
        var axis = Vector3.Normalize(b - a);
        var from = ray.Origin - a;
        // Without the parts along the axis, the tube is a circle around 0. The shortened direction
        // no longer has length 1, hence the division by k.
        var (way, to) = (ray.Direction - axis * Vector3.Dot(ray.Direction, axis), from - axis * Vector3.Dot(from, axis));
        float k = way.LengthSquared(), half = Vector3.Dot(way, to), root = half * half - k * (to.LengthSquared() - radius * radius);
        // A ray along the axis can enter only through the end balls.
        if (k < 1e-9f || root < 0) return;
        var t = (-half - MathF.Sqrt(root)) / k;
        var along = Vector3.Dot(ray.At(t) - a, axis);
        if (t >= 0 && t < nearest && along >= 0 && along <= Vector3.Distance(a, b)) nearest = t;
    }
}
