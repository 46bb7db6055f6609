namespace Mox.Manager.Collision;

/// <summary>A rectangle turned about its <see cref="CollisionStaticElementBase.Position"/>; its middle may lie beside that point.</summary>
class CollisionStaticElementRectangle(ulong globalId) : CollisionStaticElementBase(globalId)
{
    /// <summary>In the shape's own frame, where x runs along its width.</summary>
    protected readonly record struct Sides(float Left, float Right, float Near, float Far)
    {
        /// <summary>Where a round body ends up that was put at a point.</summary>
        public Vector2 Push(Vector2 at, float radius)
        {
            var (alongWidth, alongHeight) = (at.X >= Left && at.X <= Right, at.Y >= Near && at.Y <= Far);
            // From inside it goes past the nearest corner.
            if (alongWidth && alongHeight)
                return new Vector2(at.X < (Left + Right) / 2 ? Left - radius : Right + radius, at.Y < (Near + Far) / 2 ? Near - radius : Far + radius);
            if (alongWidth) return at with { Y = at.Y > Far ? Math.Max(at.Y, Far + radius) : Math.Min(at.Y, Near - radius) };
            if (alongHeight) return at with { X = at.X > Right ? Math.Max(at.X, Right + radius) : Math.Min(at.X, Left - radius) };
            var corner = new Vector2(at.X < Left ? Left : Right, at.Y < Near ? Near : Far);
            var distance = Vector2.Distance(at, corner);
            return distance < radius ? corner + (at - corner) * radius / distance : at;
        }
    }

    float sin, cos = 1, reach;

    public override ScopeType Type => ScopeType.Rectangle;
    public float Rotation { get; private set; }
    protected Sides Solid { get; private set; }
    protected override float Reach => reach;

    public void SetRect(float offsetX, float offsetZ, float width, float height, float rotation)
    {
        Solid = new Sides(offsetX - width / 2, offsetX + width / 2, offsetZ - height / 2, offsetZ + height / 2);
        Rotation = rotation;
        (sin, cos) = MathF.SinCos(rotation * Angles.ToRadians);
        reach = new Vector2(MathF.Abs(offsetX) + width / 2, MathF.Abs(offsetZ) + height / 2).Length();
    }

    protected override Vector3 Push(in Walker unit, Vector3 at)
    {
        var (x, z) = (at.X - Position.X, at.Z - Position.Z);
        var here = new Vector2(x * cos - z * sin, z * cos + x * sin);
        var free = Push(here, unit);
        if (free == here) return at;
        return new Vector3(Position.X + free.X * cos + free.Y * sin, at.Y, Position.Z + free.Y * cos - free.X * sin);
    }

    protected virtual Vector2 Push(Vector2 at, in Walker unit) => Solid.Push(at, unit.Radius);
}

/// <summary>A rectangle with a way through: only its two ends are solid, and a door in between where there is one.</summary>
sealed class CollisionStaticElementRectangleEdge(ulong globalId) : CollisionStaticElementRectangle(globalId)
{
    bool haveDoor;

    public override ScopeType Type => ScopeType.RectangleEdge;

    /// <summary>How far from either end a unit can't pass.</summary>
    public float DisLeft { get; private set; }
    public float DisRight { get; private set; }

    public void SetRect(float offsetX, float offsetZ, float width, float height, float rotation, float disL, float disR, bool haveDoor)
    {
        SetRect(offsetX, offsetZ, width, height, rotation);
        (DisLeft, DisRight, this.haveDoor) = (disL, disR, haveDoor);
    }

    protected override Vector2 Push(Vector2 at, in Walker unit)
    {
        var (start, end, r) = (Solid.Left + DisLeft, Solid.Right - DisRight, unit.Radius);
        if (start > end || haveDoor && !unit.PassesDoors) return base.Push(at, unit);
        // Two posts, so narrow that the middle of the unit keeps to the gap. It slides off them, into the way through.
        at = (Solid with { Right = Math.Max(Solid.Left, start - r) }).Push(at, r);
        return (Solid with { Left = Math.Min(Solid.Right, end + r) }).Push(at, r);
    }
}
