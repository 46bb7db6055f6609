using System.IO;
using System.Linq;

namespace Nerrin.Engine;

public enum FontWeight { Regular, SemiBold, Bold, ExtraBold }

/// <summary>The game's font in its weights, and the system's fonts for the characters that it lacks.</summary>
static class Fonts
{
    static readonly FontFile[] weights = [.. Enum.GetNames<FontWeight>().Select(w => new FontFile(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "fonts", $"OpenSans-{w}.ttf"))))];
    static readonly Dictionary<(int, FontWeight), FontFile> chosen = [];
    static readonly List<FontFile> substitutes = [];
    static Queue<string>? unopened;

    // Wide ones first: together they hold most living scripts. Chinese comes with every system, under one of these names.
    static readonly string[] wanted =
    [
        "msyh", "simhei", "deng", "malgun", "leelawui", "segoeui", "arial unicode", "pingfang", "hiragino sans gb", "stheiti", "applesdgothicneo",
        "notosanscjk", "sourcehansans", "wqy", "droidsansfallback", "notosansthai", "notosans-", "dejavusans.", "freesans.",
    ];

    public static FontFile Get(FontWeight weight) => weights[(int)weight];

    /// <summary>The font that has the character; the game's own, with its empty box, when none has.</summary>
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
                var font = new FontFile(File.ReadAllBytes(path));
                substitutes.Add(font);
                if (font.Has(rune)) return font;
            }
            catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException) { Log.Debug($"font {path}: {e.Message}"); }
        return null;
    }

    static IEnumerable<string> SystemFonts()
    {
        string[] folders =
        [
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts), "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts",
            Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local/share/fonts"),
        ];
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return folders.Where(f => f != "" && Directory.Exists(f)).Distinct()
            .SelectMany(f => Directory.EnumerateFiles(f, "*", options))
            .Where(f => Path.GetExtension(f).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .Select(f => (Path: f, Rank: Array.FindIndex(wanted, w => Path.GetFileName(f).StartsWith(w, StringComparison.OrdinalIgnoreCase))))
            .Where(f => f.Rank >= 0).OrderBy(f => f.Rank).ThenBy(f => f.Path, StringComparer.Ordinal).Select(f => f.Path);
    }
}
