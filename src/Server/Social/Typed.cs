using System.Globalization;
using System.Text;

namespace Nerrin.Server;

/// <summary>Texts that a player has typed for others to read.</summary>
static class Typed
{
    /// <summary>These count as letters or signs, but show nothing: fillers of Korean syllables, and Braille without a dot.</summary>
    const string Unseen = "\u115F\u1160\u2800\u3164\uFFA0";

    /// <summary>Makes the text one line with single spaces. It is empty if nothing in it shows.</summary>
    public static string Tidy(string text)
    {
        var spaced = new string([.. text.Select(c => char.IsControl(c) || char.IsWhiteSpace(c) || Unseen.Contains(c) ? ' ' : c)]);
        return spaced.EnumerateRunes().Any(Shows) ? string.Join(' ', spaced.Split(' ', StringSplitOptions.RemoveEmptyEntries)) : "";
    }

    /// <summary>Whether the letter can be seen by itself. Spaces can't, nor marks that only change their neighbours.</summary>
    static bool Shows(Rune letter) => Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.SpaceSeparator or UnicodeCategory.Format
        or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark);
}
