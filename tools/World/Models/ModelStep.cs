using System;
using System.IO;
using System.Linq;
using System.Threading.Tasks;

namespace Nerrin.World.Models;

/// <summary>Turns the recipes under world/models into .glb files.</summary>
public static class ModelStep
{
    public static string Run(Job job)
    {
        var palette = Recipe.ReadPalette(Path.Combine(job.Source, "models", "palette.json"));
        var files = job.Files("models", "*.json").Where(file => Path.GetFileName(file) != "palette.json").ToList();
        var made = new byte[files.Count][];
        Parallel.For(0, files.Count, i =>
        {
            try
            {
                using var glb = new MemoryStream();
                GlbWriter.Write(Recipe.Read(files[i], palette), Path.GetFileName(files[i]), glb);
                made[i] = glb.ToArray();
            }
            catch (Exception e) when (e is InvalidDataException or IOException or IndexOutOfRangeException or ArgumentOutOfRangeException)
            {
                lock (job) job.Fault(files[i], 1, e.Message);
            }
        });
        for (var i = 0; i < files.Count; i++)
            if (made[i] != null) job.Write(AssetStep.Packed($"Res/Models/{Path.GetFileNameWithoutExtension(files[i])}.glb"), made[i]);
        return $"{files.Count} models";
    }
}
