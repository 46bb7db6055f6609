using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Mox.Utils;

public static partial class StringUtil
{
    /// <summary>Whether the text contains only digits. An empty text counts as a number too.</summary>
    public static bool IsNumber(string message) => Digits().IsMatch(message);

    /// <summary>Whether the text is a number with a decimal point and at least one digit before it.</summary>
    public static bool IsDouble(string message) => Decimal().IsMatch(message);

    [GeneratedRegex("^[0-9]*$")] private static partial Regex Digits();
    [GeneratedRegex("^([0-9]{1,}[.][0-9]*)$")] private static partial Regex Decimal();
}

public static class EncryptUtil
{
    /// <summary>The MD5 hash of the trimmed text, in lower case, as outside services expect it.</summary>
    public static string StringToMD5(string str) => FileUtils.ComputeMD5(Encoding.UTF8.GetBytes(str.Trim()));
}

/// <summary>Reads and writes JSON. If that fails, the result is null or an empty text.</summary>
public static class JsonParser
{
    static readonly JsonSerializerOptions fields = new() { IncludeFields = true };

    public static T? Convert2Type<T>(string json) where T : class
    {
        try { return JsonSerializer.Deserialize<T>(json, fields); }
        catch (Exception e) when (e is JsonException or NotSupportedException or ArgumentNullException) { return null; }
    }

    public static List<T>? Convert2ListType<T>(string json) => Convert2Type<List<T>>(json);

    public static string Conver2Json<T>(T t)
    {
        try { return JsonSerializer.Serialize(t, fields); }
        catch (Exception e) when (e is JsonException or NotSupportedException) { return ""; }
    }

    public static string ConverList2Json<T>(List<T> list) => Conver2Json(list);
}
