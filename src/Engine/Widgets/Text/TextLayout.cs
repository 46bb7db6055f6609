using System.Globalization;
using System.Text;

namespace Nerrin.Engine;

/// <summary>A letter in its place: x from the left edge, y the baseline below the top edge, both in UI units.</summary>
struct PlacedGlyph
{
    public int Rune;
    public float X, Y, Advance;
    public Color? Color;
    public FontFile Font;
}

readonly record struct TextStyle(float Size, FontWeight Weight, float Spacing, float LineSpacing, bool Markup);

/// <summary>Breaks a text into lines and places its letters, in exact widths that don't depend on the screen. One instance serves one label.</summary>
sealed class TextLayout
{
    readonly List<PlacedGlyph> glyphs = [];
    readonly List<(int First, int Count, float Width)> lines = [];
    readonly List<Color> colors = [];

    public List<PlacedGlyph> Glyphs => glyphs;
    public int LineCount => lines.Count;
    public Vector2 Size { get; private set; }
    /// <summary>Something did not fit and was left out.</summary>
    public bool Cut { get; private set; }

    /// <param name="align">0 left, 0.5 centred, 1 right.</param>
    public void Arrange(string text, in TextStyle style, float width, float height, int maxLines, float align)
    {
        glyphs.Clear(); lines.Clear(); colors.Clear();
        Cut = false;
        Read(text, style);
        Break(width);
        var lineHeight = LineHeight(style);
        var fits = float.IsFinite(height) ? Math.Max(1, (int)((height + style.LineSpacing + 0.5f) / lineHeight)) : int.MaxValue;
        if (maxLines > 0) fits = Math.Min(fits, maxLines);
        if (lines.Count > fits)
        {
            var end = lines[fits].First;
            glyphs.RemoveRange(end, glyphs.Count - end);
            lines.RemoveRange(fits, lines.Count - fits);
            Cut = true;
        }
        var widest = 0f;
        foreach (var line in lines) widest = Math.Max(widest, line.Width);
        Place(style, lineHeight, float.IsFinite(width) ? width : widest, align);
        Size = new Vector2(widest, lines.Count * lineHeight - style.LineSpacing);
    }

    public static float LineHeight(in TextStyle style) => style.Size * (Fonts.Get(style.Weight).Ascent + Fonts.Get(style.Weight).Descent) + style.LineSpacing;

    void Read(string text, in TextStyle style)
    {
        var at = 0;
        while (at < text.Length)
        {
            if (style.Markup && text[at] == '[' && ReadMark(text, ref at)) continue;
            Rune.DecodeFromUtf16(text.AsSpan(at), out var rune, out var used);
            at += used;
            if (rune.Value == '\r') continue;
            var font = Fonts.For(rune.Value, style.Weight);
            var advance = rune.Value == '\n' ? 0 : font.Advance(rune.Value == '\t' ? ' ' : rune.Value) * style.Size + style.Spacing;
            glyphs.Add(new PlacedGlyph { Rune = rune.Value, Font = font, Advance = advance, Color = colors.Count > 0 ? colors[^1] : null });
        }
    }

    /// <summary>"[rrggbb]" and "[rrggbbaa]" open a colour, "[-]" returns to the one before; anything else in brackets is text.</summary>
    bool ReadMark(string text, ref int at)
    {
        if (text.AsSpan(at).StartsWith("[-]"))
        {
            if (colors.Count > 0) colors.RemoveAt(colors.Count - 1);
            at += 3;
            return true;
        }
        foreach (var length in (ReadOnlySpan<int>)[6, 8])
        {
            if (at + length + 1 >= text.Length || text[at + length + 1] != ']') continue;
            if (!uint.TryParse(text.AsSpan(at + 1, length), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var rgba)) continue;
            colors.Add(Color.FromRgba(length == 6 ? rgba << 8 | 0xFF : rgba));
            at += length + 2;
            return true;
        }
        return false;
    }

    void Break(float width)
    {
        int first = 0, breakAfter = -1;
        float pen = 0, atBreak = 0;
        for (var i = 0; i < glyphs.Count; i++)
        {
            var g = glyphs[i];
            if (g.Rune == '\n') { End(i + 1, pen); continue; }
            // Room is judged without the space that ends a line.
            if (pen + g.Advance > width + 0.01f && i > first && g.Rune != ' ')
            {
                if (breakAfter >= first) { var rest = pen - atBreak; End(breakAfter + 1, atBreak); pen = rest; }
                else End(i, pen);
            }
            pen += g.Advance;
            if (g.Rune is ' ' or '\t' or '-' || IsWide(g.Rune)) (breakAfter, atBreak) = (i, pen);
        }
        if (first < glyphs.Count || lines.Count == 0 || glyphs.Count > 0 && glyphs[^1].Rune == '\n') End(glyphs.Count, pen);

        void End(int next, float used)
        {
            for (var i = next - 1; i >= first && glyphs[i].Rune is ' ' or '\n'; i--) used -= glyphs[i].Advance;
            lines.Add((first, next - first, Math.Max(0, used)));
            (first, pen, breakAfter) = (next, 0, -1);
        }
    }

    // Chinese, Japanese and Korean break between any two letters.
    static bool IsWide(int rune) => rune is >= 0x2E80 and < 0xE000 or >= 0xF900 and < 0xFB00 or >= 0xFF00 and < 0xFFF0 or >= 0x20000;

    void Place(in TextStyle style, float lineHeight, float width, float align)
    {
        var ascent = Fonts.Get(style.Weight).Ascent * style.Size;
        var letters = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(glyphs);
        for (var l = 0; l < lines.Count; l++)
        {
            var x = (width - lines[l].Width) * align;
            for (var i = lines[l].First; i < lines[l].First + lines[l].Count; i++)
            {
                (letters[i].X, letters[i].Y) = (x, l * lineHeight + ascent);
                x += letters[i].Advance;
            }
        }
    }
}
