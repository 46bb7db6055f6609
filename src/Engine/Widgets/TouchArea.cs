namespace Nerrin.Engine;

/// <summary>
/// Makes its object touchable: within a rectangle that follows the widget beside it, a rectangle of its own, or a circle. Only the interface uses it;
/// the physics doesn't know about it.
/// </summary>
public sealed class TouchArea : Component
{
    /// <summary>The size of the rectangle. If 0, it is as large as the widget on the same object.</summary>
    public Vector2 Size;
    public Vector2 Center;
    /// <summary>If this isn't 0, the area is a circle with this radius.</summary>
    public float Radius;
    /// <summary>How far the area extends beyond what is visible, so that small buttons are easier to hit.</summary>
    public float Margin;

    /// <summary>
    /// Whether a button around this object gets the touches that nothing here listens for. For example, a slot in a list's row passes its touches to the row.
    /// </summary>
    public bool Yields;

    internal bool GivesWay =>
        Yields && GetComponent<EventListener>() == null && Transform.Parent?.Object.GetComponentInParent<Button>() != null;

    public bool Contains(Vector3 world)
    {
        var local = Transform.ToLocal(new Vector3(world.X, world.Y, Transform.Position.Z));
        var p = new Vector2(local.X, local.Y);
        if (Radius > 0) return Vector2.DistanceSquared(p, Center) <= (Radius + Margin) * (Radius + Margin);
        var (min, max) = (Center - Size / 2, Center + Size / 2);
        if (Size == Vector2.Zero)
        {
            if (Object.GetComponent<Widget>() is not { } widget) return false;
            (min, max) = widget.Rectangle;
        }
        return p.X >= min.X - Margin && p.Y >= min.Y - Margin && p.X <= max.X + Margin && p.Y <= max.Y + Margin;
    }
}
