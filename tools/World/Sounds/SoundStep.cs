using System;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Threading.Tasks;

namespace Nerrin.World.Sounds;

/// <summary>Renders the recipes under world/sounds.</summary>
public static class SoundStep
{
    static readonly JsonSerializerOptions options = new()
    {
        PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    public static string Run(Job job)
    {
        var files = job.Files("sounds", "*.json").ToArray();
        var made = new byte[files.Length][];
        var shelf = new Shelf(job, "Sounds");
        Parallel.For(0, files.Length, i =>
        {
            try
            {
                made[i] = shelf.Take(Path.GetFileNameWithoutExtension(files[i]), [files[i]],
                    () => new() { ["wav"] = Synth.Render(JsonSerializer.Deserialize<SoundRecipe>(File.ReadAllText(files[i]), options)!) })["wav"];
            }
            catch (JsonException e) { lock (job) job.Fault(files[i], (int)(e.LineNumber ?? 0) + 1, e.Message); }
            catch (InvalidDataException e) { lock (job) job.Fault(files[i], 1, e.Message); }
        });
        for (var i = 0; i < files.Length; i++)
            if (made[i] != null) job.Write(AssetStep.Packed($"Res/Sounds/{Path.GetFileNameWithoutExtension(files[i])}.wav"), made[i]);
        return $"{files.Length} sounds";
    }
}
