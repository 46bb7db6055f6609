/*
 * Run reads the recipes and renders them in parallel, with a Shelf that returns the bytes of
 * unchanged ones. Only when no fault is left does it go on, one sound at a time, to write the
 * files and measure the waves. Last, it compares the names that AskedSounds finds with those of
 * the recipes.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Threading.Tasks;

namespace Nerrin.World.Sounds;

/// <summary>Makes the sounds of the recipes under world/sounds, reports how loud each is, and names any sounds that are used somewhere but don't exist.</summary>
public static class SoundStep
{
    /// <summary>
    /// A misspelled property raises a JsonException instead of being ignored, and Run reports it at
    /// its line.
    /// </summary>
    static readonly JsonSerializerOptions options = new()
    {
        PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    public static string Run(Job job)
    {
        var files = job.Files("sounds", "*.json").ToArray();
        // A sound's name is its path without the extension: sounds/ui/click.json becomes
        // "ui/click".
        var names = files.Select(file => Path.ChangeExtension(Path.GetRelativePath(Path.Combine(job.Source, "sounds"), file), null).Replace('\\', '/')).ToArray();
        // Each pass of the parallel loop fills only its own index, so this array needs no lock;
        // the job's faults do.
        var made = new Dictionary<string, byte[]>[files.Length];
        var shelf = new Shelf(job, "Sounds");
        Parallel.For(0, files.Length, i =>
        {
            // The shelf keeps its files in a single folder, so "ui/click" is stored there as
            // "ui.click".
            try { made[i] = shelf.Take(names[i].Replace('/', '.'), [files[i]], () => Make(Read(files[i]))); }
            catch (JsonException e) { lock (job) job.Fault(files[i], (int)(e.LineNumber ?? 0) + 1, e.Message); }
            catch (InvalidDataException e) { lock (job) job.Fault(files[i], 1, e.Message); }
        });
        // A recipe that failed has left null in made, which the next loop couldn't read.
        if (job.Faults.Count > 0) return "";

        var levels = new List<(string Name, Loudness Loudness)>();
        for (var i = 0; i < files.Length; i++)
        {
            foreach (var (kind, data) in made[i]) job.Write(AssetStep.Packed($"Res/Sounds/{names[i]}.{kind}"), data);
            // A recipe without voices has no wave to measure.
            if (!made[i].TryGetValue("wav", out var wave)) continue;
            levels.Add((names[i], Loudness.Of(wave)));
            if (levels[^1].Loudness.Fault is { } fault) job.Fault(files[i], 1, fault);
        }
        foreach (var (file, line, sound) in AskedSounds.In(job))
            if (!names.Contains(sound)) job.Fault(file, line, $"there is no sound '{sound}' in world/sounds");
        return $"{files.Length} sounds, {Report(job, levels)}";
    }

    public static SoundRecipe Read(string file) => JsonSerializer.Deserialize<SoundRecipe>(File.ReadAllText(file), options)!;

    /// <summary>
    /// The keys become file extensions in Run. With Varies at 0.05, the event text ends with the
    /// line "varies 0.05".
    /// </summary>
    static Dictionary<string, byte[]> Make(SoundRecipe recipe)
    {
        var made = new Dictionary<string, byte[]>();
        if (recipe.Voices.Length > 0) made["wav"] = Synth.Render(recipe);
        string[] effects = recipe.Varies > 0 ? [.. recipe.Parameters, FormattableString.Invariant($"varies {recipe.Varies}")] : recipe.Parameters;
        if (effects.Length > 0) made["event"] = System.Text.Encoding.UTF8.GetBytes(string.Join('\n', effects));
        return made;
    }

    /// <summary>Reports the loudness of the sounds. The whole list is written to a file beside the packed folder.</summary>
    static string Report(Job job, List<(string Name, Loudness Loudness)> levels)
    {
        levels.Sort((a, b) => a.Loudness.Loudest.CompareTo(b.Loudness.Loudest));
        // The Shelf that Run creates has already made this folder.
        var file = Path.Combine(job.Output + ".made", "loudness.txt");
        File.WriteAllLines(file, levels.Select(level => $"{level.Name,-28}{level.Loudness}"));
        // The pattern needs at least two sounds; with fewer, the report is empty.
        return levels is [var (soft, least), .., var (loud, most)] ? $"from {soft} ({least}) to {loud} ({most}); all are in {file}" : "";
    }
}
