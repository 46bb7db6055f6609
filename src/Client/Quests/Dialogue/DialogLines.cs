using System.Text;

namespace Mox.GUI;

/// <summary>Breaks a dialogue's text into lines, either where it says "%0" or after every twenty characters.</summary>
static class DialogLines
{
    const int LineLength = 20, ColorLength = 8;
    const string ColorEnd = "[-]";

    /// <param name="isMale">Whether the hero is a man. "%1" separates the text for a man from that for a woman.</param>
    public static List<string> Of(string text, bool isMale)
    {
        if (text.Split("%1") is [var his, var hers, ..]) text = isMale ? his : hers;
        var lines = text.Split("%0");
        return lines is [{ Length: > LineLength }] ? Wrap(text) : [.. lines];
    }

    /// <summary>
    /// Breaks a long text. Colour marks don't count as characters. A colour that isn't closed by the end of a line is opened again in the next one.
    /// </summary>
    static List<string> Wrap(string text)
    {
        List<string> lines = [], colors = [];
        var line = new StringBuilder();
        for (int at = 0, count = 0; at < text.Length;)
        {
            var rest = text.AsSpan(at);
            var length = 1;
            if (colors.Count > 0 && rest.StartsWith(ColorEnd))
            {
                colors.RemoveAt(0);
                length = ColorEnd.Length;
            }
            else if (rest is ['[', _, _, _, _, _, _, ']', ..]) colors.Add(rest[..(length = ColorLength)].ToString());
            else count++;
            line.Append(rest[..length]);
            at += length;
            if (count < LineLength) continue;
            lines.Add(line.ToString());
            line.Clear().AppendJoin("", colors);
            count = 0;
        }
        if (line.Length > 0) lines.Add(line.ToString());
        return lines;
    }
}
