namespace Mox.Manager.Collision;

/// <summary>A rectangle turned about its <see cref="CollisionStaticElementBase.Position"/>; its middle may lie beside that point.</summary>
class CollisionStaticElementRectangle(ulong globalId) : CollisionStaticElementBase(globalId)
{
    // The sides in the shape's own frame: u along its width, w along its height.
    float left, right, near, far;
    float sin, cos = 1, reach;

    public override ScopeType Type => ScopeType.Rectangle;
    public float Rotation { get; private set; }
    protected override float Reach => reach;

    public void SetRect(float offsetX, float offsetZ, float width, float height, float rotation)
    {
        (left, right) = (offsetX - width / 2, offsetX + width / 2);
        (near, far) = (offsetZ - height / 2, offsetZ + height / 2);
        Rotation = rotation;
        (sin, cos) = MathF.SinCos(rotation * Angles.ToRadians);
        var (u, w) = (Math.Max(MathF.Abs(left), MathF.Abs(right)), Math.Max(MathF.Abs(near), MathF.Abs(far)));
        reach = MathF.Sqrt(u * u + w * w);
    }

    protected override Vector3 Push(in Walker unit, Vector3 at, Vector3 from)
    {
        var here = ToLocal(at);
        var free = Push(here, ToLocal(from), unit);
        return free == here ? at : ToWorld(free, at.Y);
    }

    /// <summary>Both points in the shape's own frame.</summary>
    protected virtual Vector2 Push(Vector2 at, Vector2 from, in Walker unit)
    {
        var r = unit.Radius;
        var (alongWidth, alongHeight) = (at.X >= left && at.X <= right, at.Y >= near && at.Y <= far);
        // From inside it goes past the nearest corner.
        if (alongWidth && alongHeight) return new Vector2(at.X < (left + right) / 2 ? left - r : right + r, at.Y < (near + far) / 2 ? near - r : far + r);
        if (alongWidth) return at.Y > far ? at with { Y = Math.Max(at.Y, far + r) } : at with { Y = Math.Min(at.Y, near - r) };
        if (alongHeight) return at.X < left ? at with { X = Math.Min(at.X, left - r) } : at with { X = Math.Max(at.X, right + r) };
        var corner = new Vector2(at.X < left ? left : right, at.Y < near ? near : far);
        var distance = Vector2.Distance(at, corner);
        return distance < r ? corner + (at - corner) * r / distance : at;
    }

    /// <summary>Whether the unit would touch the long sides here, or be between them.</summary>
    protected bool Touches(Vector2 at, float radius) => at.Y >= near - radius && at.Y <= far + radius;

    protected (float From, float To) Gap(float disLeft, float disRight) => (left + disLeft, right - disRight);

    Vector2 ToLocal(Vector3 p)
    {
        var (x, z) = (p.X - Position.X, p.Z - Position.Z);
        return new Vector2(x * cos - z * sin, z * cos + x * sin);
    }

    Vector3 ToWorld(Vector2 p, float height) => new(Position.X + p.X * cos + p.Y * sin, height, Position.Z + p.Y * cos - p.X * sin);
}

/// <summary>A rectangle with a way through: only its two ends are solid, and a door in between where there is one.</summary>
sealed class CollisionStaticElementRectangleEdge(ulong globalId) : CollisionStaticElementRectangle(globalId)
{
    bool haveDoor;

    public override ScopeType Type => ScopeType.RectangleEdge;

    /// <summary>The lengths of the solid ends.</summary>
    public float DisLeft { get; private set; }
    public float DisRight { get; private set; }

    public void SetRect(float offsetX, float offsetZ, float width, float height, float rotation, float disL, float disR, bool haveDoor)
    {
        SetRect(offsetX, offsetZ, width, height, rotation);
        (DisLeft, DisRight, this.haveDoor) = (disL, disR, haveDoor);
    }

    protected override Vector2 Push(Vector2 at, Vector2 from, in Walker unit)
    {
        var (start, end) = Gap(DisLeft, DisRight);
        if (start > end || haveDoor && !unit.PassesDoors || !Touches(at, unit.Radius)) return base.Push(at, from, unit);
        if (at.X >= start && at.X <= end) return at;
        // Who is in the doorway already is held by its posts; the rectangle alone would throw him past the wall's end.
        return from.X >= start && from.X <= end && Touches(from, unit.Radius)
            ? at with { X = Math.Clamp(at.X, start, end) }
            : base.Push(at, from, unit);
    }
}
