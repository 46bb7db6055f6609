using System.Text;

namespace Mox.GUI;

/// <summary>
/// The game's markup for texts: <c>&lt;item=1001 color=ff0000&gt;</c> becomes the item's name in a colour, "#n" a new line.
/// Whatever isn't valid markup stays as it was written.
/// </summary>
public static partial class RichTextUtil
{
    /// <summary>How the value of a name in the markup is read.</summary>
    public enum RichTextValue { none, _uint, pos, _string, color }

    public static readonly Dictionary<int, RichTextValue> paramTypeToValueType = [];
    public static readonly Dictionary<string, int> mainParamNameToParamType = [], subParamNameToParamType = [];
    public static ParseDelegate? ParseResultFunc;

    public static void PushNewMainParamType(string paramName, int paramType, RichTextValue valueType)
    {
        mainParamNameToParamType.Add(paramName, paramType);
        paramTypeToValueType.Add(paramType, valueType);
    }

    public static void PushNewSubParamType(string paramName, int paramType, RichTextValue valueType)
    {
        subParamNameToParamType.Add(paramName, paramType);
        paramTypeToValueType.Add(paramType, valueType);
    }

    internal static void Forget()
    {
        paramTypeToValueType.Clear();
        mainParamNameToParamType.Clear();
        subParamNameToParamType.Clear();
        ParseResultFunc = null;
    }

    public static string ParseText(string? str, Label? uiLabel = null, List<RichTextLink>? richTextLinkArr = null)
    {
        if (string.IsNullOrEmpty(str)) return "";
        if (ParseResultFunc == null)
        {
            LogUtils.Warn("rich text can't be read yet, because its script hasn't been loaded");
            return str;
        }
        if (!str.AsSpan().ContainsAny('<', '#')) return str;
        var result = new StringBuilder(str.Length);
        for (var i = 0; i < str.Length; i++)
        {
            var end = str[i] == '<' ? str.IndexOf('>', i) : -1;
            if (end > 0 && ParseEntity(new StringSplit(str, i, end - i + 1), uiLabel) is { } entity)
            {
                result.Append(entity);
                i = end;
            }
            else if (str[i] == '#' && i + 1 < str.Length && str[i + 1] == 'n')
            {
                result.Append('\n');
                i++;
            }
            else result.Append(str[i]);
        }
        return result.ToString();
    }

    /// <summary>Replaces one piece of markup, from "&lt;" to "&gt;"; null if it isn't valid.</summary>
    static string? ParseEntity(StringSplit view, Label? uiLabel)
    {
        RichTextParam? main = null, pending = null;
        List<RichTextParam> subs = [];
        var token = 0;
        for (var i = 0; i < view.length; i++)
        {
            if (view[i] is not ('<' or '=' or ' ' or '>')) continue;
            var word = view.Sub(token, i - token)!.Value.ToString();
            token = i + 1;
            var isRead = view[i] switch
            {
                '<' => true,
                '=' => ReadName(word),
                // A space or a ">" that follows another space doesn't end a word.
                _ when i >= 2 && view[i - 1] == ' ' => true,
                _ => EndParameter(word),
            };
            if (!isRead) return null;
        }
        return main == null ? null : ParseResultFunc!(main, [.. subs], uiLabel, out _);

        bool ReadName(string name)
        {
            var names = main == null ? mainParamNameToParamType : subParamNameToParamType;
            if (!names.TryGetValue(name, out var type)) return false;
            pending = new RichTextParam { type = type };
            if (main == null) main = pending;
            else subs.Add(pending);
            return true;
        }

        // Called at the end of a word, which is either the value of the name before it, or a name without a value.
        bool EndParameter(string word)
        {
            var isRead = pending == null ? ReadName(word) : TryReadValue(word, paramTypeToValueType[pending.type], out pending.value);
            pending = null;
            return isRead;
        }
    }

    static bool TryReadValue(string token, RichTextValue kind, out object? value)
    {
        value = null;
        switch (kind)
        {
            case RichTextValue._uint:
                var read = TryReadNumber(token, out var number);
                value = number;
                return read;
            case RichTextValue.color:
                if (token.Length < 6 || !token.AsSpan().TrimStart("0123456789abcdefABCDEF").IsEmpty) return false;
                var lastDigits = token.AsSpan(Math.Max(0, token.Length - 8));
                value = int.Parse(lastDigits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture);
                return true;
            case RichTextValue._string:
                value = token;
                return token != "";
            case RichTextValue.pos:
                var parts = token.Split(',');
                var numbers = new uint[4];
                if (parts.Length != 5) return false;
                for (var i = 0; i < 4; i++)
                    if (!TryReadNumber(parts[i], out numbers[i])) return false;
                value = numbers;
                return true;
            default: return false;
        }
    }

    static bool TryReadNumber(string token, out uint number)
    {
        number = 0;
        return token == "" || token.Length <= 9 && uint.TryParse(token, NumberStyles.None, CultureInfo.InvariantCulture, out number);
    }

    public static bool TryParseEmo(string str, int startIndex, out int length, out int emo) =>
        EmotionInfo.TryParse(str, startIndex, out length, out emo);

    public static bool IsCharsEquel(string str, int start, int count, string compareStr) =>
        string.CompareOrdinal(str, start, compareStr, 0, count) == 0;

    /// <summary>Adds a link to a text that is being built, and its record to the list.</summary>
    public static RichTextLink? AddLinkItem(
        List<RichTextLink>? richTextLinkArr, StringBuilder sb, string name, uint color, string? preText)
    {
        if (richTextLinkArr == null) return null;
        var link = new RichTextLink { text = name, color = color, preText = preText, index = richTextLinkArr.Count };
        sb.Append(CultureInfo.InvariantCulture, $"[X{link.index:00000}]{name}[-]");
        richTextLinkArr.Add(link);
        return link;
    }
}
