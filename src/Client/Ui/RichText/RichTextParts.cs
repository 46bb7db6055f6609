namespace Mox.GUI;

/// <summary>A part of a text, which is read without copying it.</summary>
public readonly record struct StringSplit(string text, int start, int length)
{
    /// <summary>The character at a place; '\0' beyond either end.</summary>
    public char this[int index] => index < 0 || index >= length ? '\0' : text[start + index];

    public StringSplit? Sub(int startIndex, int textLength) =>
        startIndex + textLength > length ? null : new StringSplit(text, start + startIndex, textLength);

    public override string ToString() => text.Substring(start, length);
}

/// <summary>A name in the markup, with its value if it has one: "item=1001" or only "player".</summary>
public sealed class RichTextParam
{
    public int type;
    public object? value;
}

/// <summary>A link in a text, for <see cref="UIRichText"/>.</summary>
public sealed class RichTextLink
{
    public int index;
    public string text = "";
    /// <summary>A line break may split the link into pieces. These lists hold the x, y, width and height of each piece, and its text.</summary>
    public readonly List<Vector4> rectList = [];
    public readonly List<string> textList = [];
    public object? param;
    public uint color = 0x00FF00;
    public bool showUnderLine = true;
    public string? preText;

    public string? GetNormalText(int index) => index >= 0 && index < textList.Count ? textList[index] : null;
}

/// <summary>Turns a parsed entity into the text that replaces it.</summary>
public delegate string ParseDelegate(RichTextParam main, RichTextParam[] subs, Label? uiLabel, out RichTextLink? link);
