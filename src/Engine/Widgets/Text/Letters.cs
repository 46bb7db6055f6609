using System.Text;

namespace Nerrin.Engine;

/// <summary>The kinds of characters that measuring and line breaking tell apart.</summary>
static class Letters
{
    /// <summary>Whether the letter is Chinese, Japanese or Korean. Each of these fills a square, and a line may break between any two.</summary>
    public static bool IsWide(int rune) => rune is >= 0x2E80 and < 0xE000 or >= 0xF900 and < 0xFB00 or >= 0xFF00 and < 0xFFF0 or >= 0x20000;

    /// <summary>Whether the character shows nothing itself: a space, or a mark that only changes its neighbours.</summary>
    public static bool IsBlank(int rune) =>
        Rune.IsWhiteSpace(new Rune(rune)) || Rune.IsControl(new Rune(rune))
        || rune is >= 0x200B and <= 0x200F or >= 0xFE00 and <= 0xFE0F or 0xFEFF;

    /// <summary>Whether the character belongs to the text before it, so that no line may begin with it.</summary>
    public static bool Closes(int rune) => rune <= 0xFFFF && "、。，．！？：；）」』】》〉”’…,.!?:;)".Contains((char)rune);
}
