using System.Linq;
using System.Text.RegularExpressions;
using Nerrin.World.Panels;

namespace Nerrin.World.Scenes;

/// <summary>
/// Collects for the translators what scenes say to the player, such as the lines of a cutscene. Every value that reads like a sentence counts, in any
/// component, so that nobody has to keep a list of such fields.
/// </summary>
public static partial class SceneWords
{
    public static string Run(Job job)
    {
        var earlier = job.Words.Count;
        foreach (var file in job.Files("scenes", "*.json"))
            PanelStep.Guarded(job, () =>
            {
                foreach (var part in Node.Read(file).All())
                    foreach (var (_, value) in part.Entries?.Where(entry => entry.Key != "name") ?? [])
                        if (value.Text is { } text && Sentence().IsMatch(text)) job.Words.TryAdd(text, (value.File, value.Line));
            });
        return $"{job.Words.Count - earlier} lines";
    }

    [GeneratedRegex(@"^\p{Lu}[\p{L}']* \(?\p{L}")]
    private static partial Regex Sentence();
}
