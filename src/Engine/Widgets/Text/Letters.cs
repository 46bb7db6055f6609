using System.Text;

namespace Nerrin.Engine;

/// <summary>The kinds of characters that measuring and line breaking tell apart.</summary>
static class Letters
{
    /// <summary>Chinese, Japanese and Korean: each letter fills a square, and a line may break between any two.</summary>
    public static bool IsWide(int rune) => rune is >= 0x2E80 and < 0xE000 or >= 0xF900 and < 0xFB00 or >= 0xFF00 and < 0xFFF0 or >= 0x20000;

    /// <summary>Spaces, and the marks that only steer their neighbours.</summary>
    public static bool IsBlank(int rune) =>
        Rune.IsWhiteSpace(new Rune(rune)) || Rune.IsControl(new Rune(rune))
        || rune is >= 0x200B and <= 0x200F or >= 0xFE00 and <= 0xFE0F or 0xFEFF;

    /// <summary>No line begins with these.</summary>
    public static bool Closes(int rune) => rune <= 0xFFFF && "、。，．！？：；）」』】》〉”’…,.!?:;)".Contains((char)rune);
}
