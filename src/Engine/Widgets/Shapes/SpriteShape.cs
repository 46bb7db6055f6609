using System.Runtime.InteropServices;

namespace Nerrin.Engine;

/// <summary>A named picture made of shapes, painted at whatever size it is shown.</summary>
public sealed class SpriteShape
{
    internal readonly List<ShapeLayer> Layers = [];

    public string Name { get; init; } = "";
    /// <summary>The sprite's size in UI units.</summary>
    public Vector2 Size { get; init; }
    /// <summary>The widths of the border at the left, the bottom, the right and the top. They stay the same when the sprite is sliced.</summary>
    public Vector4 Border { get; init; }

    /// <summary>Paints the sprite at that size in pixels, with four bytes for each, and the top row first.</summary>
    internal void Paint(int width, int height, Span<byte> rgba)
    {
        var step = Size / new Vector2(width, height);
        var (row, distances) = (new Color[width], new float[width]);
        for (var line = 0; line < height; line++)
        {
            var points = new PixelRow((line + 0.5f) * step.Y, step.X, First: 0);
            Array.Clear(row);
            foreach (var layer in Layers) layer.Paint(row, points, points.Y / Size.Y, (step.X + step.Y) / 2, distances);
            var pixels = MemoryMarshal.Cast<byte, uint>(rgba.Slice(line * width * 4, width * 4));
            for (var x = 0; x < width; x++) pixels[x] = x > 0 && row[x].AsVector == row[x - 1].AsVector ? pixels[x - 1] : CanvasVertex.Pack(row[x]);
        }
    }
}
