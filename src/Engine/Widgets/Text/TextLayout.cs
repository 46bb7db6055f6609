using System.Text;

namespace Nerrin.Engine;

/// <summary>A letter in its place, in UI units: x from the left edge, and y from the top edge down to the baseline.</summary>
struct PlacedGlyph
{
    public int Rune;
    /// <summary>How many characters of the text this letter or small picture stands for.</summary>
    public int Length;
    public float X, Y, Advance;
    public Color? Color;
    public FontFile Font;
    /// <summary>The number of the link that the letter belongs to, counted from 1; 0 for none.</summary>
    public int Link;
    /// <summary>The code of the small picture that is here instead of a letter; -1 for a letter.</summary>
    public int Picture;
}

readonly record struct TextStyle(float Size, FontWeight Weight, float Spacing, float LineSpacing, bool Markup)
{
    /// <summary>
    /// Returns the size of the small picture for a code such as "#7", or null if that code is plain text. Without this function all codes are text.
    /// </summary>
    public Func<int, Vector2?>? PictureSize { get; init; }
    /// <summary>Whether a line that is too long ends with an ellipsis instead of wrapping.</summary>
    public bool Ellipsis { get; init; }
}

/// <summary>
/// Breaks a text into lines and places its letters, in exact widths that don't depend on the screen. One instance serves one label.
/// </summary>
sealed partial class TextLayout
{
    readonly List<PlacedGlyph> glyphs = [];
    readonly List<(int First, int Count, float Width)> lines = [];
    readonly List<Color> colors = [];
    readonly List<string> links = [];
    int openLink;

    public List<PlacedGlyph> Glyphs => glyphs;
    public int LineCount => lines.Count;
    public Vector2 Size { get; private set; }
    /// <summary>Whether some of the text did not fit and was left out.</summary>
    public bool Cut { get; private set; }
    /// <summary>Whether a line ends in the middle of a word that is longer than a line.</summary>
    public bool SplitsWord { get; private set; }

    /// <param name="align">0 left, 0.5 centred, 1 right.</param>
    public void Arrange(string text, in TextStyle style, float width, float height, int maxLines, float align)
    {
        glyphs.Clear();
        lines.Clear();
        colors.Clear();
        links.Clear();
        openLink = 0;
        Cut = SplitsWord = false;
        Read(text, style);
        if (style.Ellipsis && float.IsFinite(width)) Shorten(0, width, style);
        Break(width);
        var lineHeight = LineHeight(style);
        var fits = float.IsFinite(height) ? Math.Max(1, (int)((height + style.LineSpacing + 0.5f) / lineHeight)) : int.MaxValue;
        if (maxLines > 0 && maxLines < Math.Min(fits, lines.Count) && float.IsFinite(width))
        {
            // The last line that can be shown ends with an ellipsis, or a sentence could seem to end there.
            Shorten(lines[maxLines - 1].First, width, style);
            lines.Clear();
            Break(width);
        }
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

    public static float LineHeight(in TextStyle style) =>
        style.Size * (Fonts.Get(style.Weight).Ascent + Fonts.Get(style.Weight).Descent) + style.LineSpacing;

    void Shorten(int first, float width, in TextStyle style)
    {
        var dots = Fonts.Get(style.Weight).Advance('…') * style.Size;
        while (first < glyphs.Count)
        {
            var end = glyphs.FindIndex(first, g => g.Rune == '\n');
            if (end < 0) end = glyphs.Count;
            float pen = 0;
            int fitting = first, at = first;
            for (; at < end && pen + glyphs[at].Advance <= width; at++)
            {
                pen += glyphs[at].Advance;
                if (pen + dots <= width) fitting = at + 1;
            }
            if (at < end)
            {
                var last = glyphs[fitting] with { Rune = '…', Font = Fonts.Get(style.Weight), Advance = dots, Picture = -1 };
                glyphs.RemoveRange(fitting, end - fitting);
                glyphs.Insert(fitting, last);
                (end, Cut) = (fitting + 1, true);
            }
            first = end + 1;
        }
    }

    void Break(float width)
    {
        int first = 0, breakAfter = -1;
        float pen = 0, atBreak = 0;
        for (var i = 0; i < glyphs.Count; i++)
        {
            var g = glyphs[i];
            if (g.Rune == '\n') { End(i + 1, pen); continue; }
            // A space at the end of a line takes up no room.
            if (pen + g.Advance > width + 0.01f && i > first && g.Rune != ' ')
            {
                // A word that doesn't fit moves to the next line as a whole, unless it is alone on its line: then it is split.
                SplitsWord |= breakAfter < first;
                var begun = breakAfter >= first ? pen - atBreak : 0;
                End(breakAfter >= first ? breakAfter + 1 : i, pen - begun);
                pen = begun;
            }
            pen += g.Advance;
            if (MayBreakAfter(i)) (breakAfter, atBreak) = (i, pen);
        }
        if (first < glyphs.Count || lines.Count == 0 || glyphs.Count > 0 && glyphs[^1].Rune == '\n') End(glyphs.Count, pen);

        void End(int next, float used)
        {
            for (var i = next - 1; i >= first && glyphs[i].Rune is ' ' or '\n'; i--) used -= glyphs[i].Advance;
            lines.Add((first, next - first, Math.Max(0, used)));
            (first, pen, breakAfter) = (next, 0, -1);
        }
    }

    bool MayBreakAfter(int index)
    {
        if (index + 1 < glyphs.Count && Letters.Closes(glyphs[index + 1].Rune)) return false;
        var g = glyphs[index];
        // A long path may wrap after a folder, but "3/10" stays together.
        if (g.Rune is '/' or '\\') return index + 1 < glyphs.Count && glyphs[index + 1].Rune is < '0' or > '9';
        return g.Rune is ' ' or '\t' or '-' || g.Picture >= 0 || Letters.IsWide(g.Rune);
    }

    /// <summary>Adds the parts of all links to the list, line by line.</summary>
    public void CollectLinks(List<HyperLinkLabelInfo> into, float lineHeight, float spacing)
    {
        into.Clear();
        for (var l = 0; l < lines.Count; l++)
        {
            HyperLinkLabelInfo? piece = null;
            var link = 0;
            for (var i = lines[l].First; i < lines[l].First + lines[l].Count; i++)
            {
                var g = glyphs[i];
                if (g.Link != link) piece = null;
                link = g.Link;
                if (link == 0 || g.Rune == '\n') continue;
                if (piece == null)
                    into.Add(piece = new HyperLinkLabelInfo
                    {
                        sign = links[link - 1], lineIndex = l, x = g.X, y = -l * lineHeight, height = lineHeight, pixelX = (int)g.X,
                    });
                piece.text += new Rune(g.Rune).ToString();
                piece.width = g.X + g.Advance - spacing - piece.x;
                piece.pixelWidth = (int)MathF.Ceiling(piece.width);
            }
        }
    }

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
