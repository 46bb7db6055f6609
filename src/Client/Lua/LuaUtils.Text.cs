using System.Globalization;
using System.Text;

namespace Mox.Utils;

// Texts, for scripts.
static partial class LuaUtils
{
    const int LineLength = 16;

    public static string GetStringFormat(string s1, string s2) => string.Format(CultureInfo.InvariantCulture, s1, s2);

    public static ulong StringToInt64(string? str) => str == null ? 0 : ulong.Parse(str, NumberStyles.None, CultureInfo.InvariantCulture);

    public static string ParseText(string rawText) => rawText;

    public static string ParseRichText(string str, Label? label, List<GUI.RichTextLink>? richTextLinkArr) => GUI.RichTextUtil.ParseText(str, label, richTextLinkArr);

    public static bool IsUserNameValid(string? name) =>
        !string.IsNullOrEmpty(name) && name.Length >= GameConfig.PlayerNameMinLength && name.Length <= GameConfig.PlayerNameMaxLength;

    /// <summary>
    /// Breaks a text of more than 20 characters into lines of 16 visible ones; a colour that is open at a line's end goes on in the next.
    /// null when two lines aren't enough.
    /// </summary>
    public static string? MakeContent(string content)
    {
        if (content.Length <= 20) return content;
        var (lines, open, line, visible) = (new List<string>(), new List<string>(), new StringBuilder(), 0);
        for (var i = 0; i < content.Length; i++)
        {
            if (content[i] == '[')
            {
                if (open.Count > 0 && string.CompareOrdinal(content, i, "[-]", 0, 3) == 0)
                {
                    open.RemoveAt(0);
                    line.Append("[-]");
                    i += 2;
                    continue;
                }
                if (i + 7 < content.Length && content[i + 7] == ']')
                {
                    open.Add(content.Substring(i, 8));
                    line.Append(open[^1]);
                    i += 7;
                    continue;
                }
            }
            line.Append(content[i]);
            if (++visible < LineLength) continue;
            lines.Add(open.Count > 0 ? line + "[-]" : line.ToString());
            line.Clear().AppendJoin("", open);
            visible = 0;
        }
        // Colours that only end or go on behind the last letter make no line.
        if (visible > 0 || lines.Count == 0) lines.Add(line.ToString());
        return lines.Count > 2 ? null : string.Join("\n", lines);
    }
}
