namespace Nerrin.Engine;

/// <summary>
/// A simple solid for rays, overlap queries and trigger events; it moves and scales with its object. Nothing bounces off it: walking keeps its own
/// distances. While it is disabled, no query finds it, but its dimensions can still be read.
/// </summary>
public abstract class Collider : Component
{
    public Vector3 Center;

    /// <summary>Whether the collider only reports what touches it, see <see cref="ITriggerListener"/>. Queries find it anyway.</summary>
    public bool IsTrigger;

    /// <summary>The shape of the collider in the world at this moment.</summary>
    internal abstract Solid Solid { get; }

    public Bounds Bounds => Solid.Bounds;

    public bool Contains(Vector3 point) => Solid.Distance(point) <= 0.0001f;

    /// <summary>Finds where the ray enters this collider. A ray that starts inside doesn't count as entering it.</summary>
    public virtual bool Raycast(Ray ray, float max, out RayHit hit)
    {
        var found = Solid.Raycast(ray, max, out var distance, out var normal);
        hit = found ? new RayHit(this, distance, ray.At(distance), normal) : default;
        return found;
    }

    public override void OnEnable() => Queries.Colliders.Add(this);
    public override void OnDisable() => Queries.Colliders.Remove(this);

    protected Vector3 WorldScale => Vector3.Abs(Transform.Scale);
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size = Vector3.One;
    internal override Solid Solid => Solid.Box(Transform.ToWorld(Center), Size * WorldScale / 2, Transform.Rotation);
}

public sealed class SphereCollider : Collider
{
    public float Radius = 0.5f;

    internal override Solid Solid => Solid.Ball(Transform.ToWorld(Center), Radius * Transform.LargestScale);
}

public sealed class CapsuleCollider : Collider
{
    public float Radius = 0.5f;
    /// <summary>The length from end to end, with the round caps.</summary>
    public float Height = 2;
    /// <summary>The axis that the capsule lies along: 0 for x, 1 for y, 2 for z.</summary>
    public int Direction = 1;

    /// <summary>The capsule's dimensions in the world, including the object's scale.</summary>
    internal (float Radius, float Height) WorldSize
    {
        get
        {
            var scale = WorldScale;
            return Direction switch
            {
                0 => (Radius * Math.Max(scale.Y, scale.Z), Height * scale.X),
                2 => (Radius * Math.Max(scale.X, scale.Y), Height * scale.Z),
                _ => (Radius * Math.Max(scale.X, scale.Z), Height * scale.Y),
            };
        }
    }

    internal override Solid Solid
    {
        get
        {
            var (radius, height) = WorldSize;
            var axis = Direction switch { 0 => Transform.Right, 2 => Transform.Forward, _ => Transform.Up };
            var half = axis * Math.Max(0, height / 2 - radius);
            var at = Transform.ToWorld(Center);
            return Solid.Capsule(at - half, at + half, radius);
        }
    }
}

/// <summary>
/// A solid in the shape of a mesh. Rays hit its triangles. For overlaps, triggers and falling bodies, or if it is convex, the box around them is used.
/// </summary>
public sealed class MeshCollider : Collider
{
    /// <summary>The shape; null for that of the object's <see cref="MeshRenderer"/>.</summary>
    public Mesh? Mesh;
    public bool Convex;

    public Mesh? Shape => Mesh ?? GetComponent<MeshRenderer>()?.Mesh;

    internal Bounds Box => Shape?.Bounds is { } box ? new(box.Min + Center, box.Max + Center) : default;
    internal override Solid Solid => Solid.Box(Transform.ToWorld(Box.Center), Box.Size * WorldScale / 2, Transform.Rotation);

    public override bool Raycast(Ray ray, float max, out RayHit hit)
    {
        if (!base.Raycast(ray, float.MaxValue, out hit) && !Bounds.Contains(ray.Origin)) return false;
        if (Convex || Shape is not { } mesh) return hit.Collider != null && hit.Distance <= max;
        hit = default;
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            Vector3 a = Corner(i), normal = Vector3.Cross(Corner(i + 1) - a, Corner(i + 2) - a);
            // Seen from behind, a triangle is the inside of the solid.
            if (Vector3.Dot(normal, ray.Direction) >= 0 || !ray.HitsPlane(a, normal, out var point)) continue;
            var distance = Vector3.Distance(ray.Origin, point);
            if (distance <= max && IsWithin(point, i, normal)) hit = new RayHit(this, max = distance, point, Vector3.Normalize(normal));
        }
        return hit.Collider != null;

        Vector3 Corner(int index) => Transform.ToWorld(mesh.Positions[mesh.Indices[index]] + Center);

        bool IsWithin(Vector3 point, int first, Vector3 normal)
        {
            for (var side = 0; side < 3; side++)
                if (Vector3.Dot(normal, Vector3.Cross(Corner(first + (side + 1) % 3) - Corner(first + side), point - Corner(first + side))) < 0) return false;
            return true;
        }
    }
}

/// <summary>Where a ray met a collider.</summary>
public readonly record struct RayHit(Collider Collider, float Distance, Vector3 Point, Vector3 Normal)
{
    public Transform Transform => Collider.Transform;
}
