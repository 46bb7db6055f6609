/*
 * Searches the JSON, prefab, panel and Lua files of four source folders line by line, and gives
 * SoundStep each name with its place. The query is lazy, so the files are read while the caller
 * goes through the results. A name is found only if its whole pattern is on one line.
 */
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;

namespace Nerrin.World.Sounds;

/// <summary>Finds every place where tables, templates, panels and scripts name a sound.</summary>
static partial class AskedSounds
{
    static readonly string[] folders = ["tables", "assets", "panels", "scripts"], kinds = [".json", ".prefab", ".panel", ".lua"];

    // "BgmAudios": "music_home" and "sound": "click"; PlayUIAudio('click'), Sounds.Play('drag') and 'event:/music_boss'.
    [GeneratedRegex("""(?:Audios?|"sound|"clickSoundName)"\s*:\s*"(?<sound>[^"$]+)"|(?:Play\w*Audio|Sounds?\.\w+|\.Sound)\('(?<sound>[^']+)'|'event:/(?<sound>[^']+)'""")]
    private static partial Regex Name();

    /// <summary>
    /// A value such as "click;drag" gives two results with the same line.
    /// </summary>
    public static IEnumerable<(string File, int Line, string Sound)> In(Job job) =>
        from folder in folders
        from file in job.Files(folder, "*")
        where kinds.Contains(Path.GetExtension(file))
        from line in File.ReadLines(file).Select((text, i) => (Text: text, Number: i + 1))
        from match in Name().Matches(line.Text)
        from name in match.Groups["sound"].Value.Split(';')
        where name != ""
        select (file, line.Number, name);
}
