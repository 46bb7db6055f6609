namespace Nerrin.Engine;

public enum SpriteStyle
{
    /// <summary>Sliced if the picture has a border.</summary>
    Auto,
    Simple, Sliced, Filled,
}
public enum FillDirection { Horizontal, Vertical, Ring }

/// <summary>A picture of a sprite sheet: stretched, sliced so that its border keeps its width, or filled in part like a bar or a clock.</summary>
public class Sprite : Widget
{
    InkRegion region;
    int generation;
    InkKey shown, wanted;

    /// <summary>None: the game's common sheet.</summary>
    public SpriteSheet? Atlas;
    public string SpriteName = "";
    public SpriteStyle Style;
    public FillDirection FillDirection;
    /// <summary>0 to 1.</summary>
    public float FillAmount = 1;
    /// <summary>Fills from the right, the top, or against the clock.</summary>
    public bool InvertFill;
    /// <summary>Its shader instead of the plain look.</summary>
    public Material? Material;
    /// <summary>Turned about the vertical axis.</summary>
    public bool Mirrored;

    protected virtual Material? DrawnMaterial => Material;

    bool Slices(SpriteShape shape) => Style == SpriteStyle.Sliced || Style == SpriteStyle.Auto && shape.Border != Vector4.Zero;

    public SpriteShape? Shape => SpriteName == "" ? null : (Atlas ?? SpriteSheet.Default).Find(SpriteName);

    /// <summary>Takes the size in which the sprite was drawn.</summary>
    public void MakePixelPerfect()
    {
        if (Shape is { } s) (Width, Height) = ((int)s.Size.X, (int)s.Size.Y);
    }

    internal override void Paint(Brush brush)
    {
        if (Shape is not { } shape || Width <= 0 || Height <= 0) return;
        var sliced = Slices(shape);
        var size = sliced ? brush.PixelSize(shape.Size) : brush.PixelSize(Size);
        // A sprite that is growing or shrinking is painted anew only when it has come to rest, or when it has outgrown its picture.
        size = Vector2.Min(size, new Vector2(1024));
        var key = new InkKey(shape, (int)size.X, (int)size.Y, 0);
        if (generation != InkAtlas.Generation || key != shown && (key == wanted || size.X > 1.5f * shown.Width || size.Y > 1.5f * shown.Height) && generation != 0)
        {
            if (!InkAtlas.TryGet(key, out region) && !InkAtlas.Add(key, (int)size.X, (int)size.Y, shape.Paint((int)size.X, (int)size.Y), out region)) { generation = 0; return; }
            (shown, generation) = (key, InkAtlas.Generation);
        }
        else if (shown.Source != shape) { generation = 0; Paint(brush); return; }
        wanted = key;

        var (min, max) = Rectangle;
        if (sliced) PaintSlices(brush, shape, min, max);
        else if (Style == SpriteStyle.Filled && FillAmount < 1) PaintPart(brush, min, max);
        else Part(brush, min, max, Vector2.Zero, Vector2.One);
    }

    /// <summary>A part of the region, given in shares from its lower left.</summary>
    void Part(Brush brush, Vector2 min, Vector2 max, Vector2 from, Vector2 to)
    {
        var (a, size) = (region.UvMin, region.UvMax - region.UvMin);
        var (uvMin, uvMax) = (a + size * from, a + size * to);
        if (Mirrored) (uvMin.X, uvMax.X) = (2 * a.X + size.X - uvMin.X, 2 * a.X + size.X - uvMax.X);
        brush.Quad(InkAtlas.Picture, min, max, uvMin, uvMax, Color, DrawnMaterial);
    }

    void PaintSlices(Brush brush, SpriteShape shape, Vector2 min, Vector2 max)
    {
        var b = shape.Border;
        var size = max - min;
        // A widget smaller than its borders shrinks them, alike on all sides: round ends stay round.
        b *= Math.Min(1, Math.Min(size.X / Math.Max(1, b.X + b.Z), size.Y / Math.Max(1, b.Y + b.W)));
        ReadOnlySpan<float> xs = [min.X, min.X + b.X, max.X - b.Z, max.X];
        ReadOnlySpan<float> ys = [min.Y, min.Y + b.Y, max.Y - b.W, max.Y];
        b = shape.Border;
        ReadOnlySpan<float> us = [0, b.X / shape.Size.X, 1 - b.Z / shape.Size.X, 1];
        ReadOnlySpan<float> vs = [0, b.Y / shape.Size.Y, 1 - b.W / shape.Size.Y, 1];
        if (!brush.Upright)
        {
            for (var row = 0; row < 3; row++)
                for (var column = 0; column < 3; column++)
                    Part(brush, new(xs[column], ys[row]), new(xs[column + 1], ys[row + 1]), new(us[column], vs[row]), new(us[column + 1], vs[row + 1]));
            return;
        }
        brush.Slices(min, xs, ys, us, vs, region, Color, Mirrored, DrawnMaterial);
    }

    void PaintPart(Brush brush, Vector2 min, Vector2 max)
    {
        var amount = Math.Clamp(FillAmount, 0, 1);
        if (amount <= 0) return;
        if (FillDirection == FillDirection.Ring) { PaintRing(brush, min, max, amount); return; }
        var axis = FillDirection == FillDirection.Horizontal ? Vector2.UnitX : Vector2.UnitY;
        var (from, to) = InvertFill ? (axis * (1 - amount), Vector2.One) : (Vector2.Zero, Vector2.One - axis * (1 - amount));
        Part(brush, min + (max - min) * from, min + (max - min) * to, from, to);
    }

    /// <summary>Wedges from twelve o'clock, cut at the corners of the rectangle.</summary>
    void PaintRing(Brush brush, Vector2 min, Vector2 max, float amount)
    {
        Span<Vector2> points = stackalloc Vector2[4], uvs = stackalloc Vector2[4];
        for (var at = 0f; at < amount;)
        {
            // Corners lie at an eighth, three eighths and so on of the way round.
            var next = Math.Min(amount, MathF.Floor((at + 0.125f) * 4 + 1.0001f) / 4 - 0.125f);
            ReadOnlySpan<Vector2> shares = [new(0.5f, 0.5f), OnRim(at), OnRim(next), OnRim(next)];
            for (var i = 0; i < 4; i++)
            {
                var share = InvertFill ? shares[i] with { X = 1 - shares[i].X } : shares[i];
                points[i] = min + (max - min) * share;
                uvs[i] = region.UvMin + (region.UvMax - region.UvMin) * share;
            }
            brush.Corners(InkAtlas.Picture, points, uvs, Color);
            at = next;
        }

        static Vector2 OnRim(float turn)
        {
            var d = new Vector2(MathF.Sin(turn * MathF.Tau), MathF.Cos(turn * MathF.Tau));
            return new Vector2(0.5f) + d / (2 * Math.Max(MathF.Abs(d.X), MathF.Abs(d.Y)));
        }
    }
}
