using System.Globalization;
using System.Text;

namespace Nerrin.Server;

/// <summary>Cleans up texts that a player has typed for others to read.</summary>
static class Typed
{
    /// <summary>These count as letters or signs but show nothing: Korean filler characters, and a Braille cell without dots.</summary>
    const string Unseen = "\u115F\u1160\u2800\u3164\uFFA0";

    /// <summary>Turns the text into one line with single spaces. The result is empty if nothing in it is visible.</summary>
    public static string Tidy(string text)
    {
        var spaced = new string([.. text.Select(c => char.IsControl(c) || char.IsWhiteSpace(c) || Unseen.Contains(c) ? ' ' : c)]);
        return spaced.EnumerateRunes().Any(Shows) ? string.Join(' ', spaced.Split(' ', StringSplitOptions.RemoveEmptyEntries)) : "";
    }

    /// <summary>Whether the letter is visible by itself. Spaces aren't, and neither are marks that only change their neighbours.</summary>
    static bool Shows(Rune letter) => Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.SpaceSeparator or UnicodeCategory.Format
        or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark);
}
