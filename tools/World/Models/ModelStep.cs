using System;
using System.IO;
using System.Linq;
using System.Threading.Tasks;

namespace Nerrin.World.Models;

/// <summary>Turns the recipes under world/models into .glb files, with an icon of each and a portrait of whatever has a head.</summary>
public static class ModelStep
{
    public static string Run(Job job)
    {
        var palette = Recipe.ReadPalette(Path.Combine(job.Source, "models", "palette.json"));
        var files = job.Files("models", "*.json").Where(file => Path.GetFileName(file) != "palette.json").ToList();
        var made = new byte[files.Count][];
        var pictures = new (string Folder, byte[] Png)[files.Count][];
        Parallel.For(0, files.Count, i =>
        {
            try
            {
                using var glb = new MemoryStream();
                var (recipe, name) = (Recipe.Read(files[i], palette), Path.GetFileName(files[i]));
                GlbWriter.Write(recipe, name, glb);
                pictures[i] = [.. Icons.Of(recipe, name)];
                made[i] = glb.ToArray();
            }
            catch (Exception e) when (e is InvalidDataException or IOException or IndexOutOfRangeException or ArgumentOutOfRangeException)
            {
                lock (job) job.Fault(files[i], 1, e.Message);
            }
        });
        for (var i = 0; i < files.Count; i++)
        {
            if (made[i] == null) continue;
            var name = Path.GetFileNameWithoutExtension(files[i]);
            job.Write(AssetStep.Packed($"Res/Models/{name}.glb"), made[i]);
            foreach (var (folder, png) in pictures[i])
            {
                job.Write(AssetStep.Packed($"Res/{folder}/{name}.png"), png);
                // Where dialogues look for the speaker's head.
                if (folder == "Portraits") job.Write(AssetStep.Packed($"Res/Textures/UI/HeadImage/{name}.tex"), png);
            }
        }
        Icons.CheckItems(job, [.. files.Select(file => Path.GetFileNameWithoutExtension(file))]);
        return $"{files.Count} models";
    }
}
