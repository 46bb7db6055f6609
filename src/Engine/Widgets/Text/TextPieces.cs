namespace Nerrin.Engine;

/// <summary>
/// The part of a link that is on one line. In the text a link is written "[Xnnnnn]…[-]". The label only leaves room for it, and other code draws it
/// there. Positions are measured from the text's upper left corner, with y up.
/// </summary>
public sealed class HyperLinkLabelInfo
{
    public string text = "";
    /// <summary>The link's five characters after "[X".</summary>
    public string sign = "";
    public int pixelX, pixelWidth, lineIndex;
    public float x, y, width, height;
}

/// <summary>A small picture that is shown in place of a code such as "#7". Its position is measured from the text's upper left corner, with y up.</summary>
public sealed class EmotionInfo
{
    /// <summary>The code in three digits, which is also the sprite's name.</summary>
    public string imgIndex = "";
    public int x, y, vertsIndex;
    public Vector2 size;
    public float offsetY;

    /// <summary>Reads a code, which consists of "#" and up to three digits.</summary>
    public static bool TryParse(string text, int startIndex, out int length, out int code)
    {
        (length, code) = (1, 0);
        if (startIndex < 0 || startIndex >= text.Length || text[startIndex] != '#') return false;
        for (; length <= 3 && startIndex + length < text.Length && char.IsAsciiDigit(text[startIndex + length]); length++)
            code = code * 10 + text[startIndex + length] - '0';
        return length > 1;
    }
}
