/*
 * Finds the recipes and builds them in parallel, through a Shelf that calls Make only if the
 * recipe, its bases, the palette or this tool has changed. Results wait in memory until the loop
 * is over, and are then given to the job one by one. Icons.Check runs last, with the names of all
 * recipes, failed ones included.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;
using System.Threading.Tasks;

namespace Nerrin.World.Models;

/// <summary>Turns the recipes under world/models into .glb files, with an icon for each and a portrait for every model that has a head.</summary>
public static class ModelStep
{
    const int MostBases = 16;

    public static string Run(Job job)
    {
        var paletteFile = Path.Combine(job.Source, "models", "palette.json");
        var (palette, shelf) = (Recipe.ReadPalette(paletteFile), new Shelf(job, "Models"));
        var files = job.Files("models", "*.json").Where(file => file != paletteFile).ToList();
        // One slot for each file, so the workers need no lock to store a result. A recipe that
        // failed leaves null, which adds no files below.
        var made = new Dictionary<string, byte[]>?[files.Count];
        Parallel.For(0, files.Count, i =>
        {
            try
            {
                var name = Path.GetFileNameWithoutExtension(files[i]);
                made[i] = shelf.Take(name, [paletteFile, .. WithBases(files[i]).Take(MostBases)], () => Make(Recipe.Read(files[i], palette), name));
            }
            catch (Exception e) when (e is InvalidDataException or IOException or IndexOutOfRangeException or ArgumentOutOfRangeException)
            {
                // The workers share the job, hence the lock. The other recipes go on after such a
                // fault, while exceptions of other kinds end the step.
                lock (job) job.Fault(files[i], 1, e.Message);
            }
        });
        foreach (var (path, bytes) in made.SelectMany(model => model ?? [])) job.Write(AssetStep.Packed(path), bytes);
        Icons.Check(job, [.. files.Select(file => Path.GetFileNameWithoutExtension(file))]);
        return $"{files.Count} models";
    }

    static Dictionary<string, byte[]> Make(Recipe recipe, string name)
    {
        using var glb = new MemoryStream();
        GlbWriter.Write(recipe, name + ".json", glb);
        var files = Icons.Of(recipe, name + ".json").ToDictionary(icon => $"Res/{icon.Folder}/{name}.png", icon => icon.Png);
        files[$"Res/Models/{name}.glb"] = glb.ToArray();
        return files;
    }

    /// <summary>
    /// Lazy, so Take above ends the walk after 16 files, even if bases name each other in a circle.
    /// </summary>
    static IEnumerable<string> WithBases(string file)
    {
        yield return file;
        while (Regex.Match(File.ReadAllText(file), """(?i)"based"\s*:\s*"([^"]+)""") is { Success: true } based)
            yield return file = Path.Combine(Path.GetDirectoryName(file)!, based.Groups[1].Value + ".json");
    }
}
