namespace Nerrin.Engine;

/// <summary>Where a widget's width or height comes from.</summary>
public enum SizeRule
{
    Fixed,
    /// <summary>From what the stack beside it holds.</summary>
    Hug,
    /// <summary>From the room that the stack above it has left; outside of one it hugs.</summary>
    Fill,
}

public enum Alignment { Start, Center, End }

/// <summary>
/// A row or a column that lays itself out: the active children stand side by side in the widget on this object.
/// Children that are docked or stretched, or have no widget, are left where they are: backgrounds and badges.
/// </summary>
public sealed class Stack : Component, ILaysOut
{
    const int X = 0, Y = 1;

    readonly List<(Widget Widget, Stack? Inner)> parts = [];
    /// <summary>The stack above has done this one's work already.</summary>
    bool laidFromAbove;

    public bool Vertical;
    public float Gap;
    /// <summary>Left, bottom, right, top.</summary>
    public Vector4 Padding;
    /// <summary>Where the children stand in spare room: along the stack, and across it. The start is the left or the top.</summary>
    public Alignment Along, Across = Alignment.Center;
    /// <summary>The first child stands at the right, or at the bottom.</summary>
    public bool Reversed;
    /// <summary>It hugs no closer than this.</summary>
    public Vector2 Least;

    int Main => Vertical ? Y : X;

    public void LayOut()
    {
        if (!laidFromAbove && GetComponent<Widget>() is { } frame)
        {
            Gather();
            // Widths first: the height of a text follows from its width.
            for (var axis = X; axis <= Y; axis++)
            {
                var stretched = frame.Stretch == Stretch.Both || frame.Stretch == (axis == X ? Stretch.Width : Stretch.Height);
                if (!stretched) Resize(frame, axis, Wish(frame, this, axis));
                Place(frame, axis);
            }
        }
        laidFromAbove = false;
    }

    void Gather()
    {
        parts.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(Reversed ? Transform.ChildCount - 1 - i : i).Object;
            if (!child.ActiveSelf || child.GetComponent<Widget>() is not { Docked: false, Stretch: Stretch.None } widget) continue;
            var inner = child.GetComponent<Stack>() is { Enabled: true } stack ? stack : null;
            inner?.Gather();
            inner?.laidFromAbove = true;
            parts.Add((widget, inner));
        }
    }

    /// <summary>The size that a widget takes when it is given no more.</summary>
    static float Wish(Widget widget, Stack? own, int axis) =>
        Rule(widget, axis) == SizeRule.Fixed ? axis == X ? widget.Width : widget.Height
        : own != null ? Math.Max(own.Least[axis], own.Content(axis) + own.Padding[axis] + own.Padding[axis + 2])
        : 0;

    float Content(int axis)
    {
        var (size, count) = (0f, 0);
        foreach (var (widget, inner) in parts)
        {
            var wish = Wish(widget, inner, axis);
            size = axis == Main ? size + wish : Math.Max(size, wish);
            if (TakesRoom(widget, axis, wish)) count++;
        }
        return axis == Main ? size + Gap * Math.Max(0, count - 1) : size;
    }

    /// <summary>An empty stack or text leaves no gap behind.</summary>
    static bool TakesRoom(Widget widget, int axis, float size) => size > 0 || Rule(widget, axis) == SizeRule.Fill;

    void Place(Widget frame, int axis)
    {
        var (min, max) = frame.Rectangle;
        var (low, high) = (min[axis] + Padding[axis], max[axis] - Padding[axis + 2]);
        var room = high - low;
        var (spare, fillers) = (0f, 0);
        if (axis == Main)
        {
            spare = room - Content(axis);
            foreach (var (widget, _) in parts) if (Rule(widget, axis) == SizeRule.Fill) fillers++;
        }
        var used = fillers > 0 ? 0 : spare * (int)Along / 2;
        foreach (var (widget, inner) in parts)
        {
            var size = Wish(widget, inner, axis);
            if (Rule(widget, axis) == SizeRule.Fill) size = Math.Max(0, axis == Main ? size + spare / fillers : room);
            Resize(widget, axis, size);
            var offset = axis == Main ? used : (room - size) * (int)Across / 2;
            if (TakesRoom(widget, axis, size)) used += size + Gap;
            var middle = axis == X ? low + offset + size / 2 : high - offset - size / 2;
            var at = widget.Transform.LocalPosition;
            at[axis] = middle + widget.Pivot.Direction()[axis] * size / 2;
            if (at != widget.Transform.LocalPosition) widget.Transform.LocalPosition = at;
            inner?.Place(widget, axis);
        }
    }

    static SizeRule Rule(Widget widget, int axis) => axis == X ? widget.WidthRule : widget.HeightRule;

    static void Resize(Widget widget, int axis, float size)
    {
        if (Rule(widget, axis) == SizeRule.Fixed) return;
        if (axis == X) widget.Width = (int)MathF.Round(size);
        else widget.Height = (int)MathF.Round(size);
    }
}
