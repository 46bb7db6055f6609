using System.Runtime.InteropServices;

namespace Nerrin.Engine;

/// <summary>What determines a widget's width or height.</summary>
public enum SizeRule
{
    Fixed,
    /// <summary>The widget is as large as the contents of the stack on its object.</summary>
    Hug,
    /// <summary>The widget takes the space that the stack above has left. Without a stack above, this is the same as Hug.</summary>
    Fill,
}

public enum Alignment { Start, Center, End }

/// <summary>
/// A row or column that lays itself out: the active children are placed side by side in the widget on this object. Children that are docked,
/// stretched or without a widget stay where they are, such as backgrounds and badges. If there is too little space, a row whose height is Hug is
/// split into lines; after that texts wrap, lists show less, and containers shrink.
/// </summary>
public sealed partial class Stack : Component, ILaysOut
{
    const int X = 0, Y = 1;

    struct Part
    {
        public Widget Widget;
        public Stack? Inner;
        /// <summary>The size of the part along the axis that is being laid out.</summary>
        public float Size;
    }

    readonly List<Part> parts = [];
    /// <summary>For each line after the first, the number of its first part.</summary>
    readonly List<int> breaks = [];
    /// <summary>Whether the stack above has already laid out this one in this frame.</summary>
    bool laidFromAbove;

    public bool Vertical;
    public float Gap;
    /// <summary>The free space at the left, the bottom, the right and the top.</summary>
    public Vector4 Padding;
    /// <summary>Where the children are if they need less space than there is: along the stack, and across it. The start is the left or the top.</summary>
    public Alignment Along, Across = Alignment.Center;
    /// <summary>Whether the first child is at the right, or at the bottom.</summary>
    public bool Reversed;
    /// <summary>The least width and height of a stack that hugs its children.</summary>
    public Vector2 Least;

    int Main => Vertical ? Y : X;

    Span<Part> Parts => CollectionsMarshal.AsSpan(parts);

    public void LayOut()
    {
        if (!laidFromAbove && GetComponent<Widget>() is { } frame)
        {
            Gather();
            var screen = ScreenAround(frame);
            // Widths come first, since the height of a text depends on its width.
            for (var axis = X; axis <= Y; axis++)
            {
                var stretched = frame.Stretch == Stretch.Both || frame.Stretch == (axis == X ? Stretch.Width : Stretch.Height);
                if (!stretched) Resize(frame, axis, screen is { } room ? SizeOnScreen(frame, axis, room[axis]) : Wish(frame, this, axis));
                Place(frame, axis);
            }
            if (screen is { } all)
            {
                ScaleInto(frame, all);
                KeepTop(frame);
            }
        }
        laidFromAbove = false;
    }

    void Gather()
    {
        parts.Clear();
        breaks.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(Reversed ? Transform.ChildCount - 1 - i : i).Object;
            if (!child.ActiveSelf || child.GetComponent<Widget>() is not { Docked: false, Stretch: Stretch.None } widget) continue;
            var inner = child.GetComponent<Stack>() is { Enabled: true } stack ? stack : null;
            inner?.Gather();
            inner?.laidFromAbove = true;
            parts.Add(new Part { Widget = widget, Inner = inner });
        }
    }

    /// <summary>The size that a widget would prefer.</summary>
    static float Wish(Widget widget, Stack? own, int axis) =>
        Rule(widget, axis) == SizeRule.Fixed ? widget.Wanted[axis]
        : own != null ? Math.Max(own.Least[axis], own.Content(axis) + own.Padding[axis] + own.Padding[axis + 2])
        : 0;

    int LineCount => breaks.Count + 1;

    Span<Part> Line(int number)
    {
        var from = number == 0 ? 0 : breaks[number - 1];
        return Parts[from..(number < breaks.Count ? breaks[number] : parts.Count)];
    }

    float Content(int axis)
    {
        var (all, lines) = (0f, 0);
        for (var l = 0; l < LineCount; l++)
        {
            var (size, count) = (0f, 0);
            foreach (var part in Line(l))
            {
                var wish = Wish(part.Widget, part.Inner, axis);
                size = axis == Main ? size + wish : Math.Max(size, wish);
                if (TakesRoom(part.Widget, axis, wish)) count++;
            }
            if (axis == Main) all = Math.Max(all, size + Gap * Math.Max(0, count - 1));
            else all += size;
            if (count > 0) lines++;
        }
        return axis == Main ? all : all + Gap * Math.Max(0, lines - 1);
    }

    /// <summary>Whether a widget counts as part of the line. Empty stacks and texts don't, so that they leave no gap.</summary>
    static bool TakesRoom(Widget widget, int axis, float size) => size > 0 || Rule(widget, axis) == SizeRule.Fill;

    void Place(Widget frame, int axis)
    {
        var (min, max) = frame.Rectangle;
        var (low, high) = (min[axis] + Padding[axis], max[axis] - Padding[axis + 2]);
        var room = high - low;
        if (axis == X && !Vertical && frame.HeightRule == SizeRule.Hug) Break(room);
        var start = 0f;
        for (var l = 0; l < LineCount; l++)
        {
            var line = Line(l);
            var band = axis == Main || LineCount == 1 ? room : LineHeight(l, room);
            if (axis == Main) Share(line, axis, room);
            else foreach (ref var part in line) part.Size = Breadth(part, axis, band);
            var used = axis == Main ? Spare(line, axis, room) * (int)Along / 2 : 0;
            foreach (var part in line)
            {
                Resize(part.Widget, axis, part.Size);
                var size = axis == X ? part.Widget.Size.X : part.Widget.Size.Y;
                var offset = start + (axis == Main ? used : (band - size) * (int)Across / 2);
                if (TakesRoom(part.Widget, axis, size)) used += size + Gap;
                var middle = axis == X ? low + offset + size / 2 : high - offset - size / 2;
                var at = part.Widget.Transform.LocalPosition;
                at[axis] = middle + part.Widget.Pivot.Direction()[axis] * size / 2;
                if (at != part.Widget.Transform.LocalPosition) part.Widget.Transform.LocalPosition = at;
                part.Inner?.Place(part.Widget, axis);
            }
            if (axis != Main) start += band + Gap;
        }
    }

    static SizeRule Rule(Widget widget, int axis) => axis == X ? widget.WidthRule : widget.HeightRule;

    static void Resize(Widget widget, int axis, float size)
    {
        if (Rule(widget, axis) == SizeRule.Fixed) widget.Allow(axis, size);
        else if (axis == X) widget.Width = (int)MathF.Round(size);
        else widget.Height = (int)MathF.Round(size);
    }
}
