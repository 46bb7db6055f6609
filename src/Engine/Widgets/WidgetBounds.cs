namespace Nerrin.Engine;

public static class WidgetBounds
{
    static readonly List<Widget> widgets = [];

    /// <summary>The rectangle around all widgets on and below an object, in the space of another; empty when there are none.</summary>
    public static (Vector2 Min, Vector2 Max) Of(SceneObject root, Transform relativeTo, bool includeInactive = false)
    {
        widgets.Clear();
        root.CollectComponents(widgets, includeInactive);
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var widget in widgets)
        {
            if (!widget.Enabled) continue;
            var (a, b) = widget.Rectangle;
            ReadOnlySpan<Vector2> corners = [a, b, new(a.X, b.Y), new(b.X, a.Y)];
            foreach (var corner in corners)
            {
                var p = relativeTo.ToLocal(widget.Transform.ToWorld(new Vector3(corner, 0)));
                (min, max) = (Vector2.Min(min, new Vector2(p.X, p.Y)), Vector2.Max(max, new Vector2(p.X, p.Y)));
            }
        }
        return min.X > max.X ? default : (min, max);
    }

    /// <summary>The rectangle around the widgets of an object's children, without the object's own widget.</summary>
    public static (Vector2 Min, Vector2 Max) CalculateRelativeWidgetBoundsOnesChild(
        Transform? relativeTo, Transform? content, bool considerInactive)
    {
        if (relativeTo == null || content == null) return default;
        (Vector2 Min, Vector2 Max)? all = null;
        foreach (var child in content.Children)
        {
            var one = Of(child.Object, relativeTo, considerInactive);
            if (one == default) continue;
            all = all is var (min, max) ? (Vector2.Min(min, one.Min), Vector2.Max(max, one.Max)) : one;
        }
        return all ?? default;
    }
}
