namespace Nerrin.Engine;

/// <summary>
/// Draws a widget's rectangles on the canvas. Unless the widget is turned, they start at whole pixels, so that edges and letters are sharp. Points
/// are in the widget's own space.
/// </summary>
sealed class Brush
{
    /// <summary>The widget's origin and its axes on the screen, in pixels.</summary>
    Vector2 origin, right, up;
    Color tint;

    /// <summary>How many pixels make up one unit of the widget's own space.</summary>
    public Vector2 Scale { get; private set; }
    public bool Upright { get; private set; }

    public void MoveTo(Widget widget, UIRoot root, float alpha, WidgetTree.Zoom zoom)
    {
        var world = widget.Transform.WorldMatrix;
        tint = widget.Tint.WithAlpha(widget.Tint.A * alpha);
        origin = zoom.Of(root.ToPixels(world.Translation));
        var pixels = root.PixelsPerUnit * zoom.By;
        right = new Vector2(world.M11, world.M12) * pixels;
        up = new Vector2(world.M21, world.M22) * pixels;
        Upright = right is { X: > 0, Y: 0 } && up is { X: 0, Y: > 0 };
        Scale = Upright ? new Vector2(right.X, up.Y) : new Vector2(right.Length(), up.Length());
    }

    Vector2 ToPixels(Vector2 local) => origin + right * local.X + up * local.Y;

    /// <summary>Rounds a size to whole pixels, at least one. The widget's position doesn't affect this, so the size stays the same while the widget moves.</summary>
    public Vector2 PixelSize(Vector2 size) => Vector2.Max(Vector2.Round(size * Scale), Vector2.One);

    public void Quad(Texture? texture, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color color, Material? material = null)
    {
        if (color.A * tint.A <= 0) return;
        if (Upright)
        {
            var corner = Vector2.Round(ToPixels(min));
            Canvas.Quad(texture, corner, corner + PixelSize(max - min), uvMin, uvMax, color * tint, material);
        }
        else
            Corners(texture, [min, new(max.X, min.Y), max, new(min.X, max.Y)],
                [uvMin, new(uvMax.X, uvMin.Y), uvMax, new(uvMin.X, uvMax.Y)], color, material);
    }

    /// <summary>
    /// Draws nine parts of the atlas between four points on the diagonal. Neighbouring parts share the pixels of their edges, so there are no gaps.
    /// </summary>
    public void Slices(ReadOnlySpan<Vector2> points, ReadOnlySpan<Vector2> uvs, Color color, Material? material)
    {
        if (color.A * tint.A <= 0) return;
        var corner = Vector2.Round(ToPixels(points[0]));
        Span<Vector2> at = stackalloc Vector2[4];
        for (var i = 0; i < 4; i++) at[i] = Upright ? corner + Vector2.Round((points[i] - points[0]) * Scale) : points[i];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                Vector2 min = new(at[column].X, at[row].Y), max = new(at[column + 1].X, at[row + 1].Y);
                if (max.X <= min.X || max.Y <= min.Y) continue;
                Vector2 uvMin = new(uvs[column].X, uvs[row].Y), uvMax = new(uvs[column + 1].X, uvs[row + 1].Y);
                if (Upright) Canvas.Quad(InkAtlas.Picture, min, max, uvMin, uvMax, color * tint, material);
                else Quad(InkAtlas.Picture, min, max, uvMin, uvMax, color, material);
            }
    }

    /// <summary>Draws a part of the atlas at its own size, at whole pixels from the widget's origin.</summary>
    public void Ink(in InkRegion region, Vector2 pixels, Color color, Vector2 stretch)
    {
        if (color.A * tint.A <= 0) return;
        var size = new Vector2(region.Width, region.Height) * stretch;
        if (Upright)
        {
            // The origin is rounded separately. Otherwise the letters of a moving text would not all move in the same frame.
            var corner = Vector2.Round(origin) + pixels;
            Canvas.Quad(InkAtlas.Picture, corner, corner + size, region.UvMin, region.UvMax, color * tint);
        }
        else if (Scale is { X: > 0, Y: > 0 })
            Quad(InkAtlas.Picture, pixels / Scale, (pixels + size) / Scale, region.UvMin, region.UvMax, color);
    }

    /// <summary>Draws an area from a level bottom up to two points, with a colour at each of them. If the top is slanted, its edge is softened.</summary>
    public void Strip(Vector2 topLeft, Vector2 topRight, float bottom, Color left, Color right, Color low)
    {
        Vector2 a = ToPixels(topLeft), b = ToPixels(topRight);
        Vector2 footA = ToPixels(topLeft with { Y = bottom }), footB = ToPixels(topRight with { Y = bottom });
        Canvas.Quads(InkAtlas.Picture, [Plain(footA, low), Plain(footB, low), Plain(b, right), Plain(a, left)]);
        if (topLeft.Y == topRight.Y || a == b) return;
        var rim = Vector2.Normalize(new Vector2(a.Y - b.Y, b.X - a.X));
        Canvas.Quads(InkAtlas.Picture,
            [Plain(a, left), Plain(b, right), Plain(b + rim, right.WithAlpha(0)), Plain(a + rim, left.WithAlpha(0))]);

        CanvasVertex Plain(Vector2 pixel, Color color) => new(pixel, InkAtlas.White, color * tint);
    }

    /// <summary>Like <see cref="Corners"/>, but the first two corners have one colour, and the others another.</summary>
    public void Fading(Texture texture, ReadOnlySpan<Vector2> points, ReadOnlySpan<Vector2> uvs, Color first, Color last)
    {
        Span<CanvasVertex> corners = stackalloc CanvasVertex[4];
        for (var i = 0; i < 4; i++) corners[i] = new CanvasVertex(ToPixels(points[i]), uvs[i], (i < 2 ? first : last) * tint);
        Canvas.Quads(texture, corners);
    }

    /// <summary>Draws a shape with any four corners. These aren't moved to whole pixels.</summary>
    public void Corners(Texture? texture, ReadOnlySpan<Vector2> points, ReadOnlySpan<Vector2> uvs, Color color, Material? material)
    {
        var rgba = CanvasVertex.Halves(color * tint);
        Span<CanvasVertex> corners = stackalloc CanvasVertex[4];
        for (var i = 0; i < 4; i++) corners[i] = new CanvasVertex(ToPixels(points[i]), uvs[i], rgba);
        Canvas.Quads(texture, corners, material);
    }
}
