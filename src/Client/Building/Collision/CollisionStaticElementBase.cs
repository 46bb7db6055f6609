namespace Mox.Manager.Collision;

/// <summary>What a shape must know of a unit that walks against it.</summary>
/// <param name="PassesDoors">The gap of a door is open to it.</param>
readonly record struct Walker(float Radius, bool PassesDoors);

/// <summary>Something solid on the ground plane; heights don't count.</summary>
abstract class CollisionStaticElementBase(ulong globalId)
{
    public enum ScopeType { Circle, Rectangle, RectangleEdge }

    public ulong GlobalId { get; } = globalId;
    public abstract ScopeType Type { get; }

    /// <summary>A circle's centre; the point about which a rectangle is turned.</summary>
    public Vector3 Position { get; set; }

    /// <summary>Nothing solid is farther from <see cref="Position"/>.</summary>
    protected abstract float Reach { get; }

    /// <summary>Where a unit ends up that was put at a point: outside of this shape, at the same height.</summary>
    public Vector3 SeparateFrom(in Walker unit, Vector3 at)
    {
        var (x, z, near) = (at.X - Position.X, at.Z - Position.Z, Reach + unit.Radius + 0.001f);
        return x * x + z * z > near * near ? at : Push(unit, at);
    }

    protected abstract Vector3 Push(in Walker unit, Vector3 at);
}

/// <summary>A round thing, such as a tree. Every unit is one as well.</summary>
sealed class CollisionStaticElementCircle(ulong globalId) : CollisionStaticElementBase(globalId)
{
    public override ScopeType Type => ScopeType.Circle;
    public float Radius { get; set; }
    protected override float Reach => Radius;

    /// <summary>Out along the line from the centre; who stands exactly there has no such line and stays.</summary>
    protected override Vector3 Push(in Walker unit, Vector3 at)
    {
        var (x, z, safe) = (at.X - Position.X, at.Z - Position.Z, Radius + unit.Radius);
        var distance = MathF.Sqrt(x * x + z * z);
        if (distance >= safe || distance == 0) return at;
        return at with { X = Position.X + x * safe / distance, Z = Position.Z + z * safe / distance };
    }
}
