namespace Nerrin.Engine;

/// <summary>A glyph in the shared texture. X and Top are measured in pixels from the point on the baseline where the glyph begins.</summary>
readonly record struct DrawnGlyph(InkRegion Region, int X, int Top);

/// <summary>Draws glyphs into the shared texture when they are first shown at a size, either plain or thickened for an outline.</summary>
static class GlyphCache
{
    static readonly Dictionary<InkKey, (int X, int Top)> places = [];
    static int generation;

    /// <param name="quarters">The font size in quarters of a pixel.</param>
    /// <param name="outline">Room around the glyph, also in quarters.</param>
    public static DrawnGlyph Get(FontFile font, int rune, int quarters, int outline = 0)
    {
        if (generation != InkAtlas.Generation) { places.Clear(); generation = InkAtlas.Generation; }
        var key = new InkKey(font, quarters, outline, rune);
        if (places.TryGetValue(key, out var place))
            return new DrawnGlyph(InkAtlas.TryGet(key, out var known) ? known : default, place.X, place.Top);
        var glyph = font.Rasterize(rune, quarters / 4f);
        if (outline > 0 && glyph.Width > 0) glyph = Grow(glyph, outline / 4f);
        if (!InkAtlas.Add(key, glyph.Width, glyph.Height, White(glyph.Ink), out var region) && glyph.Width > 0) return default;
        places[key] = (glyph.X, glyph.Top);
        return new DrawnGlyph(region, glyph.X, glyph.Top);
    }

    static ReadOnlySpan<byte> White(byte[]? ink)
    {
        var rgba = new byte[(ink?.Length ?? 0) * 4];
        for (var i = 0; i < rgba.Length; i += 4) (rgba[i], rgba[i + 1], rgba[i + 2], rgba[i + 3]) = (255, 255, 255, ink![i / 4]);
        return rgba;
    }

    /// <summary>Thickens a glyph, with a soft rim: every point becomes as dark as the darkest one within the radius.</summary>
    static GlyphInk Grow(GlyphInk g, float radius)
    {
        var r = (int)MathF.Ceiling(radius);
        var (width, height) = (g.Width + 2 * r, g.Height + 2 * r);
        var ink = new byte[width * height];
        for (var dy = -r; dy <= r; dy++)
            for (var dx = -r; dx <= r; dx++)
            {
                var share = Math.Clamp(radius + 0.5f - MathF.Sqrt(dx * dx + dy * dy), 0, 1);
                if (share == 0) continue;
                for (var row = 0; row < g.Height; row++)
                    for (var column = 0; column < g.Width; column++)
                    {
                        ref var to = ref ink[(row + dy + r) * width + column + dx + r];
                        to = Math.Max(to, (byte)(g.Ink[row * g.Width + column] * share));
                    }
            }
        return new GlyphInk(g.X - r, g.Top + r, width, height, ink);
    }
}
