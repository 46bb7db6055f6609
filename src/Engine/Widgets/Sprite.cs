namespace Nerrin.Engine;

public enum SpriteStyle
{
    /// <summary>The sprite is sliced if its picture has a border, and otherwise simple.</summary>
    Auto,
    Simple, Sliced, Filled,
}

public enum FillDirection { Horizontal, Vertical, Ring }

/// <summary>An image from a sprite sheet: stretched, sliced so that its border keeps its width, or partly filled like a bar or a clock.</summary>
public class Sprite : Widget
{
    /// <summary>The largest size at which a sprite is painted, in pixels. Anything larger is stretched.</summary>
    const int MostPixels = 1024;

    InkRegion region;
    int generation;
    InkKey shown, wanted;
    string? missed;

    /// <summary>The sheet that the sprite is in; null for the game's common sheet.</summary>
    public SpriteSheet? Atlas;
    public string SpriteName = "";
    public SpriteStyle Style;
    public FillDirection FillDirection;
    /// <summary>How much of the sprite is shown if it is partly filled, from 0 to 1.</summary>
    public float FillAmount = 1;
    /// <summary>Whether the sprite is filled from the opposite side: from the right, from the top, or counter-clockwise.</summary>
    public bool InvertFill;
    /// <summary>A material whose shader replaces the plain look.</summary>
    public Material? Material;
    /// <summary>Whether left and right are swapped.</summary>
    public bool Mirrored;

    protected virtual Material? DrawnMaterial => Material;

    /// <summary>Whether the sprite is sliced. This includes partly filled bars, so that their ends keep their shape.</summary>
    bool Slices(SpriteShape shape) => Style == SpriteStyle.Sliced
        || shape.Border != Vector4.Zero && (Style == SpriteStyle.Auto || Style == SpriteStyle.Filled && FillDirection != FillDirection.Ring);

    internal SpriteSheet Sheet => Atlas ?? SpriteSheet.Default;

    public SpriteShape? Shape => SpriteName == "" ? null : Sheet.Find(SpriteName);

    /// <summary>Gives the widget the size that the sprite was drawn at.</summary>
    public void MakePixelPerfect()
    {
        if (Shape is { } s) (Width, Height) = ((int)s.Size.X, (int)s.Size.Y);
    }

    internal override void Paint(Brush brush)
    {
        if (Shape is not { } shape)
        {
            if (SpriteName != "" && SpriteName != missed) Log.Warning($"{this}: there is no sprite '{missed = SpriteName}'");
            return;
        }
        var sliced = Slices(shape);
        if (Width <= 0 || Height <= 0 || !Ink(shape, brush.PixelSize(sliced ? shape.Size : Size))) return;

        var (min, max) = Rectangle;
        if (sliced && Style == SpriteStyle.Filled)
        {
            var (from, to) = FilledShare;
            if (FillAmount > 0) PaintSlices(brush, shape, min + (max - min) * from, min + (max - min) * to);
        }
        else if (sliced) PaintSlices(brush, shape, min, max);
        else if (Style == SpriteStyle.Filled && FillAmount < 1) PaintPart(brush, min, max);
        else Part(brush, min, max, Vector2.Zero, Vector2.One);
    }

    /// <summary>Paints the shape into the atlas at that size, unless it is already there. Returns false if there is no room.</summary>
    bool Ink(SpriteShape shape, Vector2 pixels)
    {
        var key = new InkKey(shape, Math.Min((int)pixels.X, MostPixels), Math.Min((int)pixels.Y, MostPixels), 0);
        // A sprite that is growing or shrinking is repainted only when it has stopped, or has outgrown its image.
        var resting = key == wanted;
        var outgrown = key.Width > 1.5f * shown.Width || key.Height > 1.5f * shown.Height;
        wanted = key;
        if (generation == InkAtlas.Generation && shown.Source == shape && (key == shown || !resting && !outgrown)) return true;
        var found = InkAtlas.Holds(shape, new Vector2(key.Width, key.Height), out region);
        shown = key;
        generation = found ? InkAtlas.Generation : 0;
        return found;
    }

    /// <summary>Converts a point of the sprite, as a share from its lower left, to a texture coordinate.</summary>
    Vector2 Uv(Vector2 share) => region.UvMin + (region.UvMax - region.UvMin) * (Mirrored ? share with { X = 1 - share.X } : share);

    void Part(Brush brush, Vector2 min, Vector2 max, Vector2 from, Vector2 to) =>
        brush.Quad(InkAtlas.Picture, min, max, Uv(from), Uv(to), Color, DrawnMaterial);

    void PaintSlices(Brush brush, SpriteShape shape, Vector2 min, Vector2 max)
    {
        Vector2 low = new(shape.Border.X, shape.Border.Y), high = new(shape.Border.Z, shape.Border.W);
        if (Mirrored) (low.X, high.X) = (high.X, low.X);
        // If the widget is smaller than its borders, they all shrink by the same factor, so that round ends stay round.
        var room = (max - min) / Vector2.Max(Vector2.One, low + high);
        var fit = Math.Min(1, Math.Min(room.X, room.Y));
        brush.Slices([min, min + low * fit, max - high * fit, max],
            [Uv(Vector2.Zero), Uv(low / shape.Size), Uv(Vector2.One - high / shape.Size), Uv(Vector2.One)], Color, DrawnMaterial);
    }

    /// <summary>The corners of the part that is shown.</summary>
    (Vector2 From, Vector2 To) FilledShare
    {
        get
        {
            var rest = (FillDirection == FillDirection.Horizontal ? Vector2.UnitX : Vector2.UnitY) * (1 - Math.Clamp(FillAmount, 0, 1));
            return InvertFill ? (rest, Vector2.One) : (Vector2.Zero, Vector2.One - rest);
        }
    }

    void PaintPart(Brush brush, Vector2 min, Vector2 max)
    {
        if (FillAmount <= 0) return;
        if (FillDirection == FillDirection.Ring) { PaintRing(brush, min, max, FillAmount); return; }
        var (from, to) = FilledShare;
        Part(brush, min + (max - min) * from, min + (max - min) * to, from, to);
    }

    /// <summary>Draws the part as wedges that begin at twelve o'clock and are cut off at the sides of the rectangle.</summary>
    void PaintRing(Brush brush, Vector2 min, Vector2 max, float amount)
    {
        Span<Vector2> points = stackalloc Vector2[4], uvs = stackalloc Vector2[4];
        for (var at = 0f; at < amount;)
        {
            // The corners of the rectangle are at one eighth, three eighths and so on of the way round.
            var next = Math.Min(amount, MathF.Floor((at + 0.125f) * 4 + 1.0001f) / 4 - 0.125f);
            ReadOnlySpan<Vector2> shares = [new(0.5f, 0.5f), OnRim(at), OnRim(next), OnRim(next)];
            for (var i = 0; i < 4; i++)
            {
                var share = InvertFill ? shares[i] with { X = 1 - shares[i].X } : shares[i];
                points[i] = min + (max - min) * share;
                uvs[i] = Uv(share);
            }
            brush.Corners(InkAtlas.Picture, points, uvs, Color, DrawnMaterial);
            at = next;
        }

        static Vector2 OnRim(float turn)
        {
            var d = new Vector2(MathF.Sin(turn * MathF.Tau), MathF.Cos(turn * MathF.Tau));
            return new Vector2(0.5f) + d / (2 * Math.Max(MathF.Abs(d.X), MathF.Abs(d.Y)));
        }
    }
}
