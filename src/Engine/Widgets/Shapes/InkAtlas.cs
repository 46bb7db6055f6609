namespace Nerrin.Engine;

/// <summary>A part of the shared texture, in pixels from the top left.</summary>
readonly record struct InkRegion(int X, int Y, int Width, int Height)
{
    public Vector2 UvMin => new((float)X / InkAtlas.Size, 1 - (float)(Y + Height) / InkAtlas.Size);
    public Vector2 UvMax => new((float)(X + Width) / InkAtlas.Size, 1 - (float)Y / InkAtlas.Size);
}

/// <summary>What a region shows: a glyph or a shape, at a size in pixels.</summary>
readonly record struct InkKey(object Source, int Width, int Height, int Detail);

/// <summary>
/// All glyphs and shapes in a single texture, at the exact sizes at which they are shown, so that a whole screen is drawn in a few batches. When the
/// atlas is full it starts over: code that keeps a region compares <see cref="Generation"/>.
/// </summary>
static class InkAtlas
{
    const int LeastSize = 2048, MostSize = 8192;

    static readonly Dictionary<InkKey, InkRegion> regions = [];
    static int x, y, rowHeight;

    public static int Size { get; private set; } = LeastSize;
    public static Texture Picture { get; private set; } = new();
    public static int Generation { get; private set; }

    /// <summary>Whether something found no room in the atlas and wasn't drawn.</summary>
    public static bool IsFull { get; private set; }
    public static bool CanGrow => Size < MostSize;

    /// <summary>A single white point, for plain areas.</summary>
    public static Vector2 White { get; private set; }

    static InkAtlas()
    {
        GameLoop.Resetting += () =>
        {
            if (regions.Count == 0) return;
            Size = LeastSize;
            Renew(grow: false);
        };
        Renew(grow: false);
    }

    public static void Renew(bool grow)
    {
        if (grow) Size *= 2;
        regions.Clear();
        x = y = 1;
        rowHeight = 0;
        IsFull = false;
        Generation++;
        Picture.Release();
        Picture = Blank();
        Span<byte> white = stackalloc byte[4 * 4 * 4];
        white.Fill(255);
        var dot = Place(4, 4, white) ?? default;
        White = (dot.UvMin + dot.UvMax) / 2;
    }

    static Texture Blank()
    {
        // Empty points are transparent white, since smoothing at an edge would otherwise blend in black.
        var pixels = new byte[Size * Size * 4];
        System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()).Fill(0x00FFFFFF);
        return new Texture(Size, Size, pixels, "ink");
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
        return TryGet(key, out region) || !IsFull && Add(key, key.Width, key.Height, shape.Paint(key.Width, key.Height), out region);
    }

    static InkRegion? Place(int width, int height, ReadOnlySpan<byte> rgba)
    {
        if (x + width + 1 > Size) (x, y, rowHeight) = (1, y + rowHeight + 1, 0);
        IsFull |= width + 2 > Size || y + height + 1 > Size;
        if (IsFull) return null;
        var region = new InkRegion(x, y, width, height);
        Picture.Update(x, y, width, height, rgba);
        x += width + 1;
        rowHeight = Math.Max(rowHeight, height);
        return region;
    }
}
