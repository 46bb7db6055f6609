using System.Globalization;
using System.Text;

namespace Nerrin.Engine;

// Turns a text with tags into letters with colours, links and small pictures.
partial class TextLayout
{
    /// <summary>The character that stands for an object in a text.</summary>
    const int PictureRune = 0xFFFC;

    void Read(string text, in TextStyle style)
    {
        var at = 0;
        while (at < text.Length)
        {
            if (style.Markup && text.AsSpan(at).StartsWith("[[")) at++;
            else if (style.Markup && text[at] == '[' && ReadMark(text, ref at)) continue;
            if (style.PictureSize != null && EmotionInfo.TryParse(text, at, out var length, out var code) && style.PictureSize(code) is { } size)
            {
                glyphs.Add(new PlacedGlyph { Rune = PictureRune, Length = length, Font = Fonts.Get(style.Weight), Advance = size.X + style.Spacing, Picture = code });
                at += length;
                continue;
            }
            Rune.DecodeFromUtf16(text.AsSpan(at), out var rune, out var used);
            at += used;
            if (rune.Value == '\r') continue;
            var font = Fonts.For(rune.Value, style.Weight);
            var advance = rune.Value == '\n' ? 0 : font.Advance(rune.Value == '\t' ? ' ' : rune.Value) * style.Size + style.Spacing;
            Color? color = colors.Count > 0 ? colors[^1] : null;
            glyphs.Add(new PlacedGlyph { Rune = rune.Value, Length = used, Font = font, Advance = advance, Color = color, Link = openLink, Picture = -1 });
        }
    }

    /// <summary>
    /// Reads a tag: "[rrggbb]" and "[rrggbbaa]" start a colour, "[-]" returns to the one before. "[Xnnnnn]" starts a link, "[end]" turns it back into
    /// plain text. Anything else in brackets is text, and "[[" is a literal bracket.
    /// </summary>
    bool ReadMark(string text, ref int at)
    {
        if (text.AsSpan(at).StartsWith("[-]"))
        {
            if (colors.Count > 0) colors.RemoveAt(colors.Count - 1);
            openLink = 0;
            at += 3;
            return true;
        }
        if (text.AsSpan(at).StartsWith("[end]"))
        {
            Forget(openLink);
            openLink = 0;
            at += 5;
            return true;
        }
        if (at + 7 < text.Length && text[at + 1] == 'X' && text[at + 7] == ']')
        {
            links.Add(text.Substring(at + 2, 5));
            openLink = links.Count;
            colors.Add(Color.Clear);
            at += 8;
            return true;
        }
        foreach (var length in (ReadOnlySpan<int>)[6, 8])
        {
            if (at + length + 1 >= text.Length || text[at + length + 1] != ']') continue;
            var digits = text.AsSpan(at + 1, length);
            if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var rgba)) continue;
            colors.Add(Color.FromRgba(length == 6 ? rgba << 8 | 0xFF : rgba));
            at += length + 2;
            return true;
        }
        return false;
    }

    /// <summary>Turns a link back into plain text: its letters stay, and no part of it is reported.</summary>
    void Forget(int link)
    {
        if (link == 0) return;
        foreach (ref var g in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(glyphs)) if (g.Link == link) g.Link = 0;
        if (colors.Count > 0) colors.RemoveAt(colors.Count - 1);
    }
}
