namespace Nerrin.Engine;

/// <summary>One painted layer of a sprite.</summary>
sealed record ShapeLayer(ShapeOutline Outline, Color Top, Color Bottom, float Stroke, float Blur, bool Cut);

/// <summary>A named picture made of shapes, painted at whatever size it is shown.</summary>
public sealed class SpriteShape
{
    internal readonly List<ShapeLayer> Layers = [];

    public string Name { get; init; } = "";
    /// <summary>The sprite's size in UI units.</summary>
    public Vector2 Size { get; init; }
    /// <summary>The widths of the border at the left, the bottom, the right and the top. They stay the same when the sprite is sliced.</summary>
    public Vector4 Border { get; init; }

    /// <summary>Paints the sprite at that size in pixels. Returns four bytes for each pixel, with the top row first.</summary>
    internal byte[] Paint(int width, int height)
    {
        var rgba = new byte[width * height * 4];
        var step = Size / new Vector2(width, height);
        var pixel = (step.X + step.Y) / 2;
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var at = new Vector2(x + 0.5f, y + 0.5f) * step;
                var color = Color.Clear;
                foreach (var layer in Layers) color = Mix(color, layer, at, pixel);
                var i = (y * width + x) * 4;
                (rgba[i], rgba[i + 1], rgba[i + 2], rgba[i + 3]) = (Byte(color.R), Byte(color.G), Byte(color.B), Byte(color.A));
            }
        return rgba;
        static byte Byte(float f) => (byte)(Math.Clamp(f, 0, 1) * 255 + 0.5f);
    }

    Color Mix(Color below, ShapeLayer layer, Vector2 at, float pixel)
    {
        var distance = layer.Outline.Distance(at);
        if (layer.Stroke > 0) distance = MathF.Abs(distance) - layer.Stroke / 2;
        var soft = Math.Max(layer.Blur, pixel);
        var cover = Math.Clamp(0.5f - distance / soft, 0, 1);
        if (layer.Blur > 0) cover = cover * cover * (3 - 2 * cover);
        if (layer.Cut) return below.WithAlpha(below.A * (1 - cover));
        var paint = Color.Lerp(layer.Top, layer.Bottom, at.Y / Size.Y);
        var a = paint.A * cover;
        var alpha = a + below.A * (1 - a);
        // An empty point keeps the paint's colour, so that smoothing at the rim does not darken it.
        if (alpha <= 0) return below.A > 0 || cover > 0 ? below : paint.WithAlpha(0);
        var mixed = Color.Lerp(below, paint, a / alpha);
        return mixed.WithAlpha(alpha);
    }
}
