using System.Text.Json;

namespace Mox.Language;

/// <summary>
/// Finds the game's texts by their numbers, in the player's language or else in English. The client's own texts are also built in, for tables that lack them.
/// If a text doesn't exist, it is empty.
/// </summary>
public static class LanguageString
{
    public static LANGUAGE_TYPE languageType = LANGUAGE_TYPE.EN;

    public static string GetLang(string? id)
    {
        var text = Read(languageType, id);
        if (text == "") text = GetLangDefault(id);
        return text.Replace("\\n", "\n");
    }

    public static string GetLang(string? id, object?[]? parameters)
    {
        var text = GetLang(id);
        if (text == "" || parameters is not { Length: > 0 }) return text;
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, parameters);
        }
        catch (FormatException)
        {
            LogUtils.Warn($"text {id} does not fit its {parameters.Length} values: {text}");
            return text;
        }
    }

    const uint PerLanguage = 10_000_000;
    static Dictionary<string, uint>? numbers;

    /// <summary>Translates a text of the game, which may be in any of its languages, into the player's language. Any other text is returned as it is.</summary>
    public static string Say(string text)
    {
        if (numbers == null)
        {
            numbers = [];
            // English texts come first. If a text is the same in two languages, its English number is used.
            foreach (var (row, content) in ConfigMgr.Instance.Texts().OrderBy(t => t.Row / PerLanguage != (uint)LANGUAGE_TYPE.EN))
                numbers.TryAdd(content, row % PerLanguage);
        }
        return numbers.TryGetValue(text, out var number) ? GetLang($"{number}") : text;
    }

    /// <summary>Call this when other tables have been loaded, since the numbers of the texts may have changed.</summary>
    internal static void Forget() => numbers = null;

    public static string GetLangDefault(string? id) => Read(LANGUAGE_TYPE.EN, id) is { Length: > 0 } text ? text : builtIn.Value.GetValueOrDefault(id ?? "", "");

    // The English texts of world/texts as they were when the program was built.
    static readonly Lazy<Dictionary<string, string>> builtIn = new(static () =>
    {
        var program = typeof(LanguageString).Assembly;
        var files = program.GetManifestResourceNames().Where(name => name.StartsWith("texts/", StringComparison.Ordinal));
        return files.SelectMany(file => JsonSerializer.Deserialize<Dictionary<string, string>>(program.GetManifestResourceStream(file)!, asWritten)!).ToDictionary();
    });

    static readonly JsonSerializerOptions asWritten = new() { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static string Read(LANGUAGE_TYPE language, string? id) =>
        !string.IsNullOrEmpty(id) && uint.TryParse($"{(int)language}{id}", NumberStyles.None, CultureInfo.InvariantCulture, out var key)
            ? LanguageConfig.GetConfig(key)?.Content ?? "" : "";
}
