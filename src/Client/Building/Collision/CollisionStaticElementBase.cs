using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Manager.Collision;

/// <summary>What an obstacle needs to know about a unit that walks into it.</summary>
/// <param name="PassesDoors">Whether the unit can walk through doors.</param>
public readonly record struct Walker(float Radius, bool PassesDoors)
{
    /// <summary>Describes a unit to the obstacles; null for one in a bed or a shower, which may be inside them. Only the player's hero can pass doors.</summary>
    public static Walker? Of(BaseUnit unit) => unit.StateMachine.HasState(Row.Shower) || unit.StateMachine.HasState(Row.Sleep)
        ? null
        : new Walker(unit.BodyRadius, PassesDoors: unit.Pid == Data.myId);
}

/// <summary>An obstacle on the ground plane; heights don't count.</summary>
public abstract class CollisionStaticElementBase(ulong globalId)
{
    /// <summary>The shapes, numbered as in the tables' column "CollisionType".</summary>
    public enum ScopeType { Circle, Rectangle, RectangleEdge }

    public ulong GlobalId { get; } = globalId;
    public abstract ScopeType Type { get; }

    /// <summary>The centre of a circle, or the point about which a rectangle is turned.</summary>
    public Vector3 Position { get; set; }

    /// <summary>The distance from <see cref="Position"/> beyond which nothing of the shape lies.</summary>
    protected abstract float Reach { get; }

    public void SeparateFrom(BaseUnit unit, Vector3 oldPos)
    {
        if (unit.Pid == GlobalId || Walker.Of(unit) is not { } walker) return;
        var free = unit.LocalPosition;
        PushOut(walker, ref free);
        if (free != unit.LocalPosition) unit.LocalPosition = free with { Y = 0 };
    }

    /// <summary>Where the unit would end up if it stood at a point and a door were open. The unit itself isn't moved.</summary>
    public Vector3 CheckSeparateFrom(BaseUnit unit, Vector3 targetPos, Vector3 oldPos)
    {
        if (unit.Pid != GlobalId) PushOut(new Walker(unit.BodyRadius, PassesDoors: true), ref targetPos);
        return targetPos;
    }

    /// <summary>Moves the point at which a unit is to stand out of this obstacle. Its height stays the same.</summary>
    public void PushOut(in Walker unit, ref Vector3 at)
    {
        var offset = new Vector2(at.X - Position.X, at.Z - Position.Z);
        var near = Reach + unit.Radius;
        if (offset.LengthSquared() >= near * near) return;
        var free = Push(unit, offset);
        if (free != offset) at = new Vector3(Position.X + free.X, at.Y, Position.Z + free.Y);
    }

    /// <summary>
    /// The same for a step that began at another point. A unit that was already inside this obstacle, such as a hero whom an enemy has run into, is eased out of it
    /// instead of being shoved aside.
    /// </summary>
    public void EaseOut(in Walker unit, Vector3 from, ref Vector3 at)
    {
        const float Speed = 2;
        var free = at;
        PushOut(unit, ref free);
        if (free == at) return;
        var room = BaseUnitUtils.GetXZDistance(Position, from) - Reach + Speed * Clock.Delta;
        if (room < unit.Radius) PushOut(unit with { Radius = room }, ref at);
        else at = free;
    }

    public bool Stops(in Walker unit, Vector3 from, Vector3 to)
    {
        const float Stride = 0.15f;
        var way = new Vector2(to.X - from.X, to.Z - from.Z);
        var offset = new Vector2(from.X - Position.X, from.Z - Position.Z);
        var (near, length) = (Reach + unit.Radius, way.Length());
        var nearest = length == 0 ? 0 : Math.Clamp(-Vector2.Dot(offset, way) / way.LengthSquared(), 0, 1);
        // A distance that isn't a finite number is never near.
        if (!((offset + way * nearest).LengthSquared() < near * near)) return false;
        // Only the strides near the obstacle are tried, since a server may name a place at any distance.
        var (strides, part) = ((int)MathF.Ceiling(length / Stride), near / length);
        var last = (long)MathF.Ceiling(strides * Math.Min(1, nearest + part));
        for (var i = (long)(strides * Math.Max(0, nearest - part)); i <= last; i++)
        {
            var at = offset + (strides == 0 ? Vector2.Zero : way * i / strides);
            if (at.LengthSquared() < near * near && Push(unit, at) != at) return true;
        }
        return false;
    }

    /// <summary>
    /// The place of a unit that is to stand at a point near the obstacle, after the obstacle has pushed it out. Both points are x and z, measured from
    /// <see cref="Position"/>.
    /// </summary>
    protected abstract Vector2 Push(in Walker unit, Vector2 at);
}

/// <summary>A round obstacle, such as a tree. Every unit has such a shape as well.</summary>
public sealed class CollisionStaticElementCircle(ulong globalId) : CollisionStaticElementBase(globalId)
{
    public override ScopeType Type => ScopeType.Circle;
    public float Radius { get; set; }
    protected override float Reach => Radius;

    public float GetSafeDis(BaseUnit unit) => Radius + unit.BodyRadius;

    public float Overlap(BaseUnit unit) => Overlap(unit, unit.LocalPosition);
    public float Overlap(BaseUnit unit, Vector3 targetPos) =>
        Math.Max(0, GetSafeDis(unit) - BaseUnitUtils.GetXZDistance(Position, targetPos));

    /// <summary>Pushes the unit straight away from the centre. One exactly at the centre stays, since there is no direction for it.</summary>
    protected override Vector2 Push(in Walker unit, Vector2 at) =>
        at.LengthSquared() == 0 ? at : Vector2.Normalize(at) * (Radius + unit.Radius);
}
