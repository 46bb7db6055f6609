using System.IO;
using System.Linq;

namespace Nerrin.Engine;

public enum FontWeight { Regular, SemiBold, Bold, ExtraBold }

/// <summary>The game's font in its weights, and the system's fonts for the characters that it lacks.</summary>
static class Fonts
{
    static readonly FontFile[] weights = [.. Enum.GetNames<FontWeight>().Select(Own)];
    static readonly Dictionary<(int, FontWeight), FontFile> chosen = [];
    static readonly List<FontFile> substitutes = [];
    static Queue<string>? unopened;

    // The system fonts to use, by the beginnings of their file names. Together they cover most living scripts. Those with wide letters, such as Chinese, come first.
    static readonly string[] wanted =
    [
        "msyh.", "simhei", "deng.", "pingfang", "hiragino sans gb", "stheiti", "notosanscjk", "notosanssc", "sourcehansans", "wqy",
        "droidsansfallback", "malgun.", "leelawui.", "segoeui.", "arial unicode", "applesdgothicneo", "notosansthai-", "notosans-",
        "dejavusans.", "freesans.",
    ];

    static FontFile Own(string weight) => new(Path.Combine(AppContext.BaseDirectory, "fonts", $"OpenSans-{weight}.ttf"));

    public static FontFile Get(FontWeight weight) => weights[(int)weight];

    /// <summary>The font that has the character. If none has it, this is the game's own font, which shows an empty box.</summary>
    public static FontFile For(int rune, FontWeight weight)
    {
        var own = weights[(int)weight];
        if (rune < 0x250 || own.Has(rune)) return own;
        if (chosen.TryGetValue((rune, weight), out var known)) return known;
        return chosen[(rune, weight)] = Substitute(rune) ?? own;
    }

    static FontFile? Substitute(int rune)
    {
        if (substitutes.Find(f => f.Has(rune)) is { } open) return open;
        unopened ??= new Queue<string>(SystemFonts());
        while (unopened.TryDequeue(out var path))
            try
            {
                var font = new FontFile(path);
                substitutes.Add(font);
                if (font.Has(rune)) return font;
            }
            catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException)
            {
                Log.Debug($"font {path}: {e.Message}");
            }
        return null;
    }

    static IEnumerable<string> SystemFonts()
    {
        string[] folders =
        [
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts), "/usr/share/fonts", "/usr/local/share/fonts",
            "/System/Library/Fonts", "/Library/Fonts",
            Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local/share/fonts"),
        ];
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        var files = folders.Where(f => f != "" && Directory.Exists(f)).Distinct()
            .SelectMany(f => Directory.EnumerateFiles(f, "*", options))
            .Where(f => Path.GetExtension(f).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .Order(StringComparer.Ordinal).ToList();
        // Only one file from each family is used, in its regular weight, since a single file can be 20 MB.
        foreach (var start in wanted)
        {
            var family = files.FindAll(f => Path.GetFileName(f).StartsWith(start, StringComparison.OrdinalIgnoreCase));
            if ((family.Find(f => f.Contains("regular", StringComparison.OrdinalIgnoreCase)) ?? family.FirstOrDefault()) is { } file)
                yield return file;
        }
    }
}
