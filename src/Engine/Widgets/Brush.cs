namespace Nerrin.Engine;

/// <summary>Puts a widget's rectangles on the canvas. An upright widget is laid on whole pixels, so that its edges and letters stay sharp.</summary>
sealed class Brush
{
    Matrix4x4 world;
    Vector2 origin;
    float alpha;

    /// <summary>Pixels for a unit of the widget's own space.</summary>
    public Vector2 Scale { get; private set; }
    public bool Upright { get; private set; }

    public void MoveTo(Widget widget, UIRoot root, float alpha)
    {
        world = widget.Transform.WorldMatrix;
        this.alpha = alpha;
        var pixels = root.PixelsPerUnit;
        Upright = world.M12 == 0 && world.M21 == 0 && world.M11 > 0 && world.M22 > 0;
        origin = root.ToPixels(world.Translation);
        Scale = Upright ? new Vector2(world.M11, world.M22) * pixels
            : new Vector2(new Vector2(world.M11, world.M12).Length(), new Vector2(world.M21, world.M22).Length()) * pixels;
        if (!Upright) { world.M11 *= pixels; world.M12 *= pixels; world.M21 *= pixels; world.M22 *= pixels; }
    }

    Vector2 ToPixels(Vector2 local) => Upright ? origin + local * Scale
        : origin + new Vector2(local.X * world.M11 + local.Y * world.M21, local.X * world.M12 + local.Y * world.M22);

    public static Vector2 Round(Vector2 v) => new(MathF.Round(v.X), MathF.Round(v.Y));

    /// <summary>The widget's size on the screen, never empty.</summary>
    public Vector2 PixelSize(Vector2 size) => Vector2.Max(Round(size * Scale), Vector2.One);

    /// <summary>The rectangle's lower left corner on whole pixels; its size is rounded apart, so that a moving widget keeps it.</summary>
    public Vector2 PixelCorner(Vector2 min) => Round(ToPixels(min));

    public void Quad(Texture? texture, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color color, Material? material = null)
    {
        color = color.WithAlpha(color.A * alpha);
        if (color.A <= 0) return;
        if (Upright)
        {
            var corner = PixelCorner(min);
            Canvas.Quad(texture, corner, corner + PixelSize(max - min), uvMin, uvMax, color, material);
            return;
        }
        var rgba = CanvasVertex.Pack(color);
        Canvas.Quads(texture,
        [
            new(ToPixels(min), uvMin, rgba), new(ToPixels(new Vector2(max.X, min.Y)), new Vector2(uvMax.X, uvMin.Y), rgba),
            new(ToPixels(max), uvMax, rgba), new(ToPixels(new Vector2(min.X, max.Y)), new Vector2(uvMin.X, uvMax.Y), rgba),
        ], material);
    }

    /// <summary>Nine parts of a region whose inner edges fall on whole pixels: xs and ys are edges in the widget's space, us and vs shares of the region.</summary>
    public void Slices(Vector2 min, ReadOnlySpan<float> xs, ReadOnlySpan<float> ys, ReadOnlySpan<float> us, ReadOnlySpan<float> vs, in InkRegion region, Color color, bool mirrored, Material? material)
    {
        color = color.WithAlpha(color.A * alpha);
        if (color.A <= 0) return;
        var corner = PixelCorner(min);
        var (uv, uvSize) = (region.UvMin, region.UvMax - region.UvMin);
        Span<Vector2> at = stackalloc Vector2[4], texture = stackalloc Vector2[4];
        for (var i = 0; i < 4; i++)
        {
            at[i] = corner + Round((new Vector2(xs[i], ys[i]) - min) * Scale);
            texture[i] = uv + uvSize * new Vector2(mirrored ? 1 - us[i] : us[i], vs[i]);
        }
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (at[column + 1].X > at[column].X && at[row + 1].Y > at[row].Y)
                    Canvas.Quad(InkAtlas.Picture, new(at[column].X, at[row].Y), new(at[column + 1].X, at[row + 1].Y),
                        new(texture[column].X, texture[row].Y), new(texture[column + 1].X, texture[row + 1].Y), color, material);
    }

    /// <summary>A part of the shared picture at its own size: offsets are pixels from the widget's origin.</summary>
    public void Ink(in InkRegion region, Vector2 offset, Color color, float stretch = 1)
    {
        if (region.Width == 0) return;
        color = color.WithAlpha(color.A * alpha);
        if (color.A <= 0) return;
        var size = new Vector2(region.Width, region.Height) * stretch;
        if (Upright)
        {
            var corner = Round(origin + offset);
            Canvas.Quad(InkAtlas.Picture, corner, corner + size, region.UvMin, region.UvMax, color);
            return;
        }
        var to = offset / Scale;
        Quad(InkAtlas.Picture, to, to + size / Scale, region.UvMin, region.UvMax, color.WithAlpha(color.A / alpha));
    }

    /// <summary>A plain upright strip between two heights at each end, from one colour at the top to another at the bottom.</summary>
    public void Strip(float left, float right, float bottom, float leftTop, float rightTop, Color leftColor, Color rightColor, Color low)
    {
        uint Pack(Color c) => CanvasVertex.Pack(c.WithAlpha(c.A * alpha));
        Canvas.Quads(InkAtlas.Picture,
        [
            new(ToPixels(new(left, bottom)), InkAtlas.White, Pack(low)), new(ToPixels(new(right, bottom)), InkAtlas.White, Pack(low)),
            new(ToPixels(new(right, rightTop)), InkAtlas.White, Pack(rightColor)), new(ToPixels(new(left, leftTop)), InkAtlas.White, Pack(leftColor)),
        ]);
    }

    public void Corners(Texture texture, ReadOnlySpan<Vector2> points, ReadOnlySpan<Vector2> uvs, Color color)
    {
        var rgba = CanvasVertex.Pack(color.WithAlpha(color.A * alpha));
        Span<CanvasVertex> corners = stackalloc CanvasVertex[points.Length];
        for (var i = 0; i < points.Length; i++) corners[i] = new CanvasVertex(ToPixels(points[i]), uvs[i], rgba);
        Canvas.Quads(texture, corners);
    }
}
