namespace Nerrin.Engine;

// How a stack fits into its space: what shrinks when there is too little, and what grows on a high screen.
public sealed partial class Stack
{
    /// <summary>The screen height that windows are designed for. Lists grow only on a higher screen.</summary>
    const float UsualHeight = 750;
    /// <summary>The smallest distance between a window and the sides of the screen, both sides together, so that there is room for its rim.</summary>
    const float LeastMargins = 32;
    /// <summary>The least width or height of a list, a slider or a text field.</summary>
    const float LeastShown = 96;
    /// <summary>The smallest width of a text that wraps, in multiples of its font size; and the smallest share of its height that it may shrink to.</summary>
    const float LeastText = 5, SmallestText = 0.6f;
    /// <summary>How many times as high as its space a text may be, since that much is only empty space around its lines.</summary>
    const float Air = 1.2f;
    /// <summary>The smallest scale of a frame. Below it, a frame extends beyond the screen instead of shrinking further.</summary>
    const float SmallestFrame = 0.3f;
    /// <summary>
    /// How many units may be missing in a row before anything shrinks. A centred row, such as a button's, may also use half its padding.
    /// </summary>
    const float Tolerance = 2;

    /// <summary>The space for a frame that stands alone on a screen; null for any other frame.</summary>
    static Vector2? ScreenAround(Widget frame)
    {
        if (!frame.Docked || frame.Transform.Parent?.Object.GetComponent<Widget>() is not { } screen) return null;
        for (var above = screen; above != null; above = above.Transform.Parent?.Object.GetComponent<Widget>())
            if (above.Stretch != Stretch.Both) return null;
        var margins = new Vector2(frame.Margins.X + frame.Margins.Z, frame.Margins.Y + frame.Margins.W);
        return screen.Size - Vector2.Max(margins, new Vector2(LeastMargins));
    }

    float SizeOnScreen(Widget frame, int axis, float room)
    {
        var wish = Wish(frame, this, axis);
        if (axis == Y && room > UsualHeight && frame.HeightRule == SizeRule.Hug) wish = Math.Max(wish, Math.Min(wish + Hidden, RoomBelowTop(frame) ?? room));
        return Math.Max(Math.Min(wish, room), Tightest(frame, this, axis));
    }

    /// <summary>Scales the whole frame down, if it is still too large for its space after everything in it has shrunk.</summary>
    static void ScaleInto(Widget frame, Vector2 room)
    {
        var share = room / Vector2.Max(Vector2.One, frame.Size);
        var scale = Math.Clamp(Math.Min(share.X, share.Y), SmallestFrame, 1);
        if (scale != frame.Transform.LocalScale.X) frame.Transform.LocalScale = new Vector3(scale, scale, 1);
        frame.ResetAnchors();
    }

    /// <summary>Splits a row that is too narrow for its parts into lines, with about the same number of parts in each.</summary>
    void Break(float room)
    {
        breaks.Clear();
        if (parts.Count < 2 || Content(X) + parts.Count * LeastShown <= room || !Fill(int.MaxValue)) return;
        for (var lines = breaks.Count + 1; ; lines++)
        {
            breaks.Clear();
            if (!Fill((parts.Count + lines - 1) / lines) || breaks.Count >= lines - 1 || lines >= parts.Count) return;
        }

        // Fills the lines with at most that many parts each. Returns whether there is more than one line.
        bool Fill(int most)
        {
            var (used, count) = (0f, 0);
            for (var i = 0; i < parts.Count; i++)
            {
                // A child without a size has no gap next to it either.
                if (WidthToKeep(parts[i]) is not (> 0 and var size)) continue;
                if (count > 0 && (count >= most || used + Gap + size > room + Tolerance))
                {
                    breaks.Add(i);
                    (used, count) = (0, 0);
                }
                used += size + (count > 0 ? Gap : 0);
                count++;
            }
            return breaks.Count > 0;
        }
    }

    /// <summary>The height of one of several lines: its preferred height, less its share of what is missing.</summary>
    float LineHeight(int number, float room)
    {
        var missing = Content(Y) - room;
        var (all, own, height) = (0f, 0f, 0f);
        for (var l = 0; l < LineCount; l++)
        {
            var (wish, least) = (0f, 0f);
            foreach (var part in Line(l))
            {
                wish = Math.Max(wish, Wish(part.Widget, part.Inner, Y));
                least = Math.Max(least, Tightest(part.Widget, part.Inner, Y));
            }
            all += wish - least;
            if (l == number) (own, height) = (wish - least, wish);
        }
        return missing <= 0 || all <= 0 ? height : height - own * Math.Min(1, missing / all);
    }

    /// <summary>The width that a part insists on when the row is split into lines: the part moves to the next line rather than becoming narrower.</summary>
    static float WidthToKeep(Part part) =>
        part.Widget.WidthRule == SizeRule.Fill ? Tightest(part.Widget, part.Inner, X) : Wish(part.Widget, part.Inner, X);

    /// <summary>Whether the line consists of a single column, which is then as wide as the line.</summary>
    bool HasWholeLine(Span<Part> line) => LineCount > 1 && line is [{ Inner.Vertical: true }];

    /// <summary>Sizes the parts of a line along the stack.</summary>
    void Share(Span<Part> line, int axis, float room)
    {
        var fillers = 0;
        foreach (ref var part in line)
        {
            part.Size = Wish(part.Widget, part.Inner, axis);
            if (Rule(part.Widget, axis) == SizeRule.Fill) fillers++;
        }
        var spare = Spare(line, axis, room);
        if (spare > 0 && fillers > 0)
            foreach (ref var part in line) part.Size += Rule(part.Widget, axis) == SizeRule.Fill ? spare / fillers : 0;
        else if (spare > 0 && axis == X && HasWholeLine(line)) line[0].Size = room;
        else if (spare > 0 && axis == Y) Change(line, axis, spare, static (part, _) => HiddenIn(part));
        else if (spare < -Tolerance - (Along == Alignment.Center ? (Padding[axis] + Padding[axis + 2]) / 2 : 0))
        {
            Change(line, axis, spare, static (part, axis) => Rule(part.Widget, axis) == SizeRule.Fill ? Tightest(part.Widget, part.Inner, axis) - part.Size : 0);
            Change(line, axis, Spare(line, axis, room), static (part, axis) => Tightest(part.Widget, part.Inner, axis) - part.Size);
            if (axis == Y && Spare(line, axis, room) is var missing && missing < -room * (Air - 1))
                Change(line, axis, missing, static (part, _) => part.Widget is Label ? part.Size * (SmallestText - 1) : 0);
        }
    }

    /// <summary>Divides an amount among the parts, in proportion to how much each can change. It is negative if the parts have to shrink.</summary>
    /// <param name="possible">How much a part can change. The axis is passed in, since capturing it would allocate memory in every frame.</param>
    static void Change(Span<Part> line, int axis, float amount, Func<Part, int, float> possible)
    {
        var all = 0f;
        foreach (var part in line) all += possible(part, axis);
        if (all * amount <= 0) return;
        var share = Math.Min(1, amount / all);
        foreach (ref var part in line) part.Size += share * possible(part, axis);
    }

    float Spare(Span<Part> line, int axis, float room)
    {
        var count = 0;
        foreach (var part in line)
        {
            room -= part.Size;
            if (TakesRoom(part.Widget, axis, part.Size)) count++;
        }
        return room - Gap * Math.Max(0, count - 1);
    }

    /// <summary>The size of a part across the stack.</summary>
    static float Breadth(Part part, int axis, float room)
    {
        if (Rule(part.Widget, axis) == SizeRule.Fill) return room;
        var wish = Wish(part.Widget, part.Inner, axis);
        if (axis == Y && part.Widget is Label) return wish > room * Air ? Math.Max(room, wish * SmallestText) : wish;
        return wish <= room ? Math.Min(room, wish + (axis == Y ? HiddenIn(part) : 0)) : Math.Max(room, Tightest(part.Widget, part.Inner, axis));
    }

    /// <summary>The smallest size at which no part of a widget is lost.</summary>
    static float Tightest(Widget widget, Stack? own, int axis)
    {
        var wish = Wish(widget, own, axis);
        if (own != null && !(axis == Y && widget.HeightRule == SizeRule.Fixed))
            return Math.Min(wish, Math.Max(own.Least[axis], own.TightestContent(widget, axis) + own.Padding[axis] + own.Padding[axis + 2]));
        if (widget is Label label) return axis == Y ? wish : Math.Min(widget.WidthRule == SizeRule.Fill ? label.RoughWidth : wish, LeastText * label.FontSize);
        if (axis == Y) return widget.GetComponent<ScrollView>() != null ? Math.Min(wish, LeastShown) : wish;
        if (widget.GetComponent<ScrollView>() != null) return Math.Min(wish, LeastShown);
        // Empty widgets, which only keep others apart, may shrink to nothing.
        return widget.WidthRule == SizeRule.Fill && (widget.GetType() != typeof(Widget) || widget.GetComponent<TouchArea>() != null) ? LeastShown : wish;
    }

    float TightestContent(Widget frame, int axis)
    {
        var breaksUp = axis == X && !Vertical && frame.HeightRule == SizeRule.Hug;
        var all = 0f;
        for (var l = 0; l < LineCount; l++)
        {
            var (size, count) = (0f, 0);
            foreach (var part in Line(l))
            {
                var least = Tightest(part.Widget, part.Inner, axis);
                size = axis == Main && !breaksUp ? size + least : Math.Max(size, least);
                if (TakesRoom(part.Widget, axis, least)) count++;
            }
            if (axis == Main && !breaksUp) size += Gap * Math.Max(0, count - 1);
            all = axis == Y && !Vertical ? all + size + (l > 0 ? Gap : 0) : Math.Max(all, size);
        }
        return all;
    }

    /// <summary>How much higher the lists of this stack would have to be to show all their entries.</summary>
    float Hidden
    {
        get
        {
            var hidden = 0f;
            foreach (var part in parts) hidden = Vertical ? hidden + HiddenIn(part) : Math.Max(hidden, HiddenIn(part));
            return hidden;
        }
    }

    static float HiddenIn(Part part)
    {
        if (part.Inner != null) return part.Widget.HeightRule == SizeRule.Fixed ? 0 : part.Inner.Hidden;
        if (part.Widget.GetComponent<ScrollView>() is not { Vertical: true } view) return 0;
        var (low, high) = view.Bounds;
        return Math.Max(0, high.Y - low.Y - part.Widget.Wanted.Y);
    }
}
