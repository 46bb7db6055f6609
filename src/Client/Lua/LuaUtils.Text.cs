using System.Text;

namespace Mox.Utils;

// Functions for scripts that work with texts.
static partial class LuaUtils
{
    const int LineLength = 16, LongestUnbroken = 20, MostLines = 2, TagLength = 8;
    const string EndOfColour = "[-]";

    public static string GetStringFormat(string s1, string s2) => string.Format(CultureInfo.InvariantCulture, s1, s2);

    public static ulong StringToInt64(string? str) => str == null ? 0 : ulong.Parse(str, NumberStyles.None, CultureInfo.InvariantCulture);

    public static string ParseText(string rawText) => rawText;

    public static string ParseRichText(string str, Label? label, List<GUI.RichTextLink>? richTextLinkArr) =>
        GUI.RichTextUtil.ParseText(str, label, richTextLinkArr);

    public static bool IsUserNameValid(string? name) => !string.IsNullOrEmpty(name) && name.Length >= GameConfig.PlayerNameMinLength;

    /// <summary>
    /// Breaks a text of more than 20 characters into lines of 16 visible ones. A colour that is still open at the end of a line continues in the
    /// next. Null if the text needs more than two lines.
    /// </summary>
    public static string? MakeContent(string content)
    {
        if (content.Length <= LongestUnbroken) return content;
        List<string> lines = [], openTags = [];
        var line = new StringBuilder();
        var visible = 0;
        for (var rest = content.AsSpan(); !rest.IsEmpty;)
        {
            var length = 1;
            if (openTags.Count > 0 && rest.StartsWith(EndOfColour))
            {
                length = EndOfColour.Length;
                openTags.RemoveAt(0);
            }
            else if (rest.Length >= TagLength && rest[0] == '[' && rest[TagLength - 1] == ']')
            {
                length = TagLength;
                openTags.Add(rest[..length].ToString());
            }
            else visible++;
            line.Append(rest[..length]);
            rest = rest[length..];

            if (visible < LineLength) continue;
            lines.Add(openTags.Count > 0 ? line + EndOfColour : line.ToString());
            line.Clear().AppendJoin("", openTags);
            visible = 0;
        }
        // Colour codes after the last letter don't deserve a line of their own.
        if (visible > 0 || lines.Count == 0) lines.Add(line.ToString());
        return lines.Count > MostLines ? null : string.Join("\n", lines);
    }
}
