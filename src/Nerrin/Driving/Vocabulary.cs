using System;
using System.Collections.Generic;
using System.Linq;
using System.Text.RegularExpressions;
using Mox.Language;
using Mox.Engine;
using Nerrin.Engine;

namespace Nerrin.Driving;

/// <summary>Finds what is still in English while the game is in another language: words that its English texts contain, and its others don't.</summary>
static partial class Vocabulary
{
    const uint RowsPerLanguage = 10_000_000;

    static (LANGUAGE_TYPE Language, HashSet<string> Words) foreign = (LANGUAGE_TYPE.EN, []);

    public static string? EnglishWord(string shown)
    {
        var language = LanguageString.languageType;
        if (foreign.Language != language) foreign = (language, [.. Of(LANGUAGE_TYPE.EN).Except(Of(language))]);
        // The name of a key, such as "Enter", is never translated, since it is printed on the key.
        return Enum.TryParse<Key>(shown, out _) ? null : Words(shown).FirstOrDefault(foreign.Words.Contains);
    }

    static IEnumerable<string> Of(LANGUAGE_TYPE language) =>
        ConfigMgr.Instance.Texts().Where(text => text.Row / RowsPerLanguage == (uint)language).SelectMany(text => Words(text.Text));

    static IEnumerable<string> Words(string text) => Word().Matches(text).Select(word => word.Value.ToLowerInvariant());

    [GeneratedRegex(@"\p{L}{3,}")]
    private static partial Regex Word();
}
