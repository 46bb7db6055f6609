namespace Nerrin.Engine;

/// <summary>
/// One line's part of a link run, "[Xnnnnn]…[-]". The run takes its room and is not drawn: others draw over it.
/// Measured from the text's upper left corner, y up.
/// </summary>
public sealed class HyperLinkLabelInfo
{
    public string text = "";
    /// <summary>The five characters after "[X".</summary>
    public string sign = "";
    public int pixelX, pixelWidth, lineIndex;
    public float x, y, width, height;
}

/// <summary>A small picture in place of a code such as "#7"; measured like a link's part.</summary>
public sealed class EmotionInfo
{
    /// <summary>The code in three digits: the sprite's name.</summary>
    public string imgIndex = "";
    public int x, y, vertsIndex;
    public Vector2 size;
    public float offsetY;

    /// <summary>"#" and up to three digits.</summary>
    public static bool TryParse(string text, int startIndex, out int length, out int code)
    {
        (length, code) = (1, 0);
        if (startIndex < 0 || startIndex >= text.Length || text[startIndex] != '#') return false;
        for (; length <= 3 && startIndex + length < text.Length && char.IsAsciiDigit(text[startIndex + length]); length++)
            code = code * 10 + text[startIndex + length] - '0';
        return length > 1;
    }
}
