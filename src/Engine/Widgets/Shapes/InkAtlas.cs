using System.Buffers;

namespace Nerrin.Engine;

/// <summary>A part of the shared texture, in pixels from the top left.</summary>
readonly record struct InkRegion(int X, int Y, int Width, int Height)
{
    public Vector2 UvMin => new((float)X / InkAtlas.Width, 1 - (float)(Y + Height) / InkAtlas.Height);
    public Vector2 UvMax => new((float)(X + Width) / InkAtlas.Width, 1 - (float)Y / InkAtlas.Height);
}

/// <summary>What a region shows: a glyph or a shape, at a size in pixels.</summary>
readonly record struct InkKey(object Source, int Width, int Height, int Detail);

/// <summary>
/// All glyphs and shapes in a single texture, at the exact sizes at which they are shown, so that a whole screen is drawn in a few batches. When the
/// texture is full, it is extended, and keeps what has been painted. At its greatest height, the atlas starts over instead: code that keeps a region
/// compares <see cref="Generation"/>.
/// </summary>
static class InkAtlas
{
    public const int Width = 4096;
    const int LeastHeight = 1024, MostHeight = 8192;

    static readonly Dictionary<InkKey, InkRegion> regions = [];
    static int x, y, rowHeight;
    static InkRegion dot;

    /// <summary>When the height changes, so do all texture coordinates.</summary>
    public static int Height => Picture.Height;
    public static Texture Picture { get; private set; } = new();
    public static int Generation { get; private set; }

    /// <summary>Whether something found no room in the atlas and wasn't drawn.</summary>
    public static bool IsFull { get; private set; }

    /// <summary>A single white point, for plain areas.</summary>
    public static Vector2 White => (dot.UvMin + dot.UvMax) / 2;

    static InkAtlas()
    {
        GameLoop.Resetting += () => { if (regions.Count > 0) Renew(); };
        Renew();
    }

    public static void Renew()
    {
        regions.Clear();
        x = y = 1;
        rowHeight = 0;
        IsFull = false;
        Generation++;
        Picture.Release();
        Picture = Texture.Blank(Width, LeastHeight, "ink");
        Span<byte> white = stackalloc byte[4 * 4 * 4];
        white.Fill(255);
        dot = Place(4, 4, white) ?? default;
    }

    public static bool TryGet(in InkKey key, out InkRegion region) => regions.TryGetValue(key, out region);

    /// <summary>Puts an image into the atlas. Returns false if there is no room left.</summary>
    public static bool Add(in InkKey key, int width, int height, ReadOnlySpan<byte> rgba, out InkRegion region)
    {
        var placed = width == 0 || height == 0 ? default(InkRegion) : Place(width, height, rgba);
        region = placed ?? default;
        if (placed != null) regions[key] = region;
        return placed != null;
    }

    /// <summary>Finds a shape at that size in pixels, or paints it now. Returns false if there is no room left.</summary>
    public static bool Holds(SpriteShape shape, Vector2 pixels, out InkRegion region)
    {
        var key = new InkKey(shape, (int)pixels.X, (int)pixels.Y, 0);
        if (TryGet(key, out region)) return true;
        if (IsFull) return false;
        var size = key.Width * key.Height * 4;
        // A new array for each large sprite would soon lead to a full garbage collection.
        var rgba = ArrayPool<byte>.Shared.Rent(size);
        shape.Paint(key.Width, key.Height, rgba);
        var fits = Add(key, key.Width, key.Height, rgba.AsSpan(0, size), out region);
        ArrayPool<byte>.Shared.Return(rgba);
        return fits;
    }

    static InkRegion? Place(int width, int height, ReadOnlySpan<byte> rgba)
    {
        if (x + width + 1 > Width) (x, y, rowHeight) = (1, y + rowHeight + 1, 0);
        while (y + height + 1 > Height && Height < MostHeight) Picture.Extend(Height * 2);
        IsFull |= width + 2 > Width || y + height + 1 > Height;
        if (IsFull) return null;
        var region = new InkRegion(x, y, width, height);
        Picture.Update(x, y, width, height, rgba);
        x += width + 1;
        rowHeight = Math.Max(rowHeight, height);
        return region;
    }
}
