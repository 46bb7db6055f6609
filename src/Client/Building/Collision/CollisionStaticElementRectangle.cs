namespace Mox.Manager.Collision;

/// <summary>A rectangle that is turned about its <see cref="CollisionStaticElementBase.Position"/>, which need not be its middle.</summary>
public class CollisionStaticElementRectangle(ulong globalId) : CollisionStaticElementBase(globalId)
{
    float sin, cos = 1, reach;

    public override ScopeType Type => ScopeType.Rectangle;
    public float Rotation { get; private set; }
    protected Sides Solid { get; private set; }
    protected override float Reach => reach;

    // The corners in the scene, as they are before the rectangle is turned.
    public Vector3 Pos00 => Corner(Solid.Left, Solid.Near);
    public Vector3 Pos01 => Corner(Solid.Left, Solid.Far);
    public Vector3 Pos10 => Corner(Solid.Right, Solid.Near);
    public Vector3 Pos11 => Corner(Solid.Right, Solid.Far);

    Vector3 Corner(float x, float z) => new(Position.X + x, 0, Position.Z + z);

    public static bool CheckPointInRect(float x, float y, float left, float right, float bottom, float top) =>
        x >= left && x <= right && y >= bottom && y <= top;

    public void SetRect(float offsetX, float offsetZ, float width, float height, float rotation)
    {
        Solid = new Sides(offsetX - width / 2, offsetX + width / 2, offsetZ - height / 2, offsetZ + height / 2);
        Rotation = rotation;
        (sin, cos) = MathF.SinCos(rotation * Angles.ToRadians);
        reach = new Vector2(MathF.Abs(offsetX) + width / 2, MathF.Abs(offsetZ) + height / 2).Length();
    }

    protected sealed override Vector2 Push(in Walker unit, Vector2 at)
    {
        var local = new Vector2(at.X * cos - at.Y * sin, at.Y * cos + at.X * sin);
        var free = PushLocal(unit, local);
        return free == local ? at : new Vector2(free.X * cos + free.Y * sin, free.Y * cos - free.X * sin);
    }

    /// <summary>Does the same as <see cref="Push"/>, with points measured along the rectangle's own sides: x along its width.</summary>
    protected virtual Vector2 PushLocal(in Walker unit, Vector2 at) => Solid.Push(at, unit.Radius);

    protected readonly record struct Sides(float Left, float Right, float Near, float Far)
    {
        public Vector2 Push(Vector2 at, float radius)
        {
            // A unit inside the rectangle is pushed out past the nearest corner.
            if (CheckPointInRect(at.X, at.Y, Left, Right, Near, Far))
                return new Vector2(
                    at.X < (Left + Right) / 2 ? Left - radius : Right + radius,
                    at.Y < (Near + Far) / 2 ? Near - radius : Far + radius);
            var nearest = Vector2.Clamp(at, new Vector2(Left, Near), new Vector2(Right, Far));
            var distance = Vector2.Distance(at, nearest);
            return distance > 0 && distance < radius ? nearest + (at - nearest) * radius / distance : at;
        }
    }
}

/// <summary>
/// A rectangle with an opening: only its two ends are solid. If there is a door, the opening is shut for units that can't pass doors.
/// </summary>
public sealed class CollisionStaticElementRectangleEdge(ulong globalId) : CollisionStaticElementRectangle(globalId)
{
    bool _haveDoor;

    public override ScopeType Type => ScopeType.RectangleEdge;

    /// <summary>How far the solid part reaches from this end toward the opening, for the middle of a unit.</summary>
    public float DisLeft { get; private set; }
    public float DisRight { get; private set; }

    public void SetRect(float offsetX, float offsetZ, float width, float height, float rotation, float disL, float disR, bool haveDoor)
    {
        SetRect(offsetX, offsetZ, width, height, rotation);
        DisLeft = disL;
        DisRight = disR;
        _haveDoor = haveDoor;
    }

    protected override Vector2 PushLocal(in Walker unit, Vector2 at)
    {
        var gapStart = Solid.Left + DisLeft;
        var gapEnd = Solid.Right - DisRight;
        var isShut = _haveDoor && !unit.PassesDoors;
        if (isShut || gapStart > gapEnd) return base.PushLocal(unit, at);
        // The two ends are made narrower by the unit's radius, so that a unit that touches one slides into the opening instead of being pushed back.
        var leftPost = Solid with { Right = Math.Max(Solid.Left, gapStart - unit.Radius) };
        var rightPost = Solid with { Left = Math.Min(Solid.Right, gapEnd + unit.Radius) };
        return rightPost.Push(leftPost.Push(at, unit.Radius), unit.Radius);
    }
}
