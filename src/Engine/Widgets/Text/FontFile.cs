using System.Buffers.Binary;
using System.IO;
using System.Text;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// The image of a glyph at one pixel size: one byte for each pixel, with the top row first. X and Top are measured from the point on the baseline
/// where the glyph begins, with y up.
/// </summary>
readonly record struct GlyphInk(int X, int Top, int Width, int Height, byte[] Ink);

/// <summary>
/// A font's outlines and exact widths. Widths are shares of the font size, so that a text takes up the same room on every screen; only the images
/// of the glyphs depend on pixels.
/// </summary>
sealed unsafe class FontFile
{
    readonly byte[] data;
    readonly int cmap, cmapFormat, hmtx, widths;
    readonly float em;

    public float Ascent { get; }
    public float Descent { get; }

    public FontFile(string path)
    {
        data = File.ReadAllBytes(path);
        if (Encoding.ASCII.GetString(data, 0, 4) == "ttcf") OpenFirstOfCollection();
        em = U16(Table("head") + 18);
        var hhea = Table("hhea");
        Ascent = (short)U16(hhea + 4) / em;
        Descent = -(short)U16(hhea + 6) / em;
        widths = U16(hhea + 34);
        hmtx = Table("hmtx");
        (cmap, cmapFormat) = FindCharacterMap(Table("cmap"));
    }

    // The library that draws glyphs reads the font at the start of the data, so the header of a collection's first font is copied there. This works
    // because all offsets in a collection are counted from the start.
    void OpenFirstOfCollection()
    {
        var first = (int)U32(12);
        data.AsSpan(first, 12 + 16 * U16(first + 4)).ToArray().CopyTo(data, 0);
    }

    int Table(string tag)
    {
        for (int i = 0, n = U16(4); i < n; i++)
            if (Encoding.ASCII.GetString(data, 12 + 16 * i, 4) == tag) return (int)U32(12 + 16 * i + 8);
        throw new InvalidDataException($"the font has no table '{tag}'");
    }

    (int At, int Format) FindCharacterMap(int table)
    {
        var found = (0, 0);
        for (int i = 0, n = U16(table + 2); i < n; i++)
        {
            var at = table + (int)U32(table + 4 + 8 * i + 4);
            var format = U16(at);
            if (format is 4 or 12 && format > found.Item2) found = (at, format);
        }
        return found;
    }

    public bool Has(int rune) => Glyph(rune) != 0;

    int Glyph(int rune)
    {
        if (cmapFormat == 12)
        {
            int low = 0, high = (int)U32(cmap + 12) - 1;
            while (low <= high)
            {
                var middle = (low + high) / 2;
                var group = cmap + 16 + 12 * middle;
                if (rune < U32(group)) high = middle - 1;
                else if (rune > U32(group + 4)) low = middle + 1;
                else return (int)(U32(group + 8) + rune - U32(group));
            }
            return 0;
        }
        if (cmapFormat != 4 || rune > 0xFFFF) return 0;
        var segments = U16(cmap + 6);
        for (var i = 0; i < segments; i += 2)
        {
            if (rune > U16(cmap + 14 + i)) continue;
            var start = U16(cmap + 16 + segments + i);
            if (rune < start) return 0;
            var delta = U16(cmap + 16 + 2 * segments + i);
            var rangeAt = cmap + 16 + 3 * segments + i;
            var range = U16(rangeAt);
            if (range == 0) return (rune + delta) & 0xFFFF;
            var glyph = U16(rangeAt + range + 2 * (rune - start));
            return glyph == 0 ? 0 : (glyph + delta) & 0xFFFF;
        }
        return 0;
    }

    /// <summary>The width of a letter, as a share of the font size. A wide letter still takes up a square if no font has it.</summary>
    public float Advance(int rune)
    {
        var glyph = Glyph(rune);
        if (glyph == 0 && Letters.IsWide(rune)) return 1;
        return U16(hmtx + 4 * Math.Min(glyph, widths - 1)) / em;
    }

    public GlyphInk Rasterize(int rune, float pixelSize)
    {
        if (Letters.IsBlank(rune)) return default;
        if (!Has(rune)) return EmptyBox(Advance(rune) * pixelSize, pixelSize);
        // The library that draws glyphs is given the height from the highest to the lowest point of a line, not the font size.
        var lineHeight = Math.Max(1, (int)MathF.Round(pixelSize * (Ascent + Descent)));
        fixed (byte* p = data)
        {
            var glyph = Raylib.LoadFontData(p, data.Length, lineHeight, &rune, 1, FontType.Default);
            if (glyph == null) return default;
            var (width, height) = (glyph->Image.Width, glyph->Image.Height);
            var ink = glyph->Image.Data == null ? [] : new ReadOnlySpan<byte>(glyph->Image.Data, width * height).ToArray();
            var baseline = (int)(Ascent * em * (lineHeight / ((Ascent + Descent) * em)));
            var result = ink.Length == 0 ? default : new GlyphInk(glyph->OffsetX, baseline - glyph->OffsetY, width, height, ink);
            Raylib.UnloadFontData(glyph, 1);
            return result;
        }
    }

    /// <summary>The box that is drawn for a letter that no font has, so that the gap is noticed.</summary>
    static GlyphInk EmptyBox(float advance, float pixelSize)
    {
        var width = Math.Max(3, (int)(advance * 0.7f));
        var height = Math.Max(3, (int)(pixelSize * 0.72f));
        var ink = new byte[width * height];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                if (x == 0 || y == 0 || x == width - 1 || y == height - 1) ink[y * width + x] = 200;
        return new GlyphInk((int)((advance - width) / 2), height, width, height, ink);
    }

    int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(at));
    uint U32(int at) => BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(at));
}
