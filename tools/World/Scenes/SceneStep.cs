using System;
using System.IO;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Nerrin.World.Scenes;

/// <summary>Scenes under world/scenes: object trees as they are, with "scatter" entries replaced by the many objects they stand for.</summary>
public static class SceneStep
{
    public static string Run(Job job)
    {
        var objects = 0;
        foreach (var file in job.Files("scenes", "*.json"))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            try
            {
                var scene = JsonNode.Parse(File.ReadAllText(file), documentOptions: JsonCheck.Relaxed)!.AsObject();
                objects += Scatter.Expand(scene, job.Source);
                job.Write(AssetStep.Packed($"Res/Scenes/{name}/scene/{name}.scene"), scene.ToJsonString(new JsonSerializerOptions { WriteIndented = false }));
            }
            catch (JsonException e) { job.Fault(file, (int)(e.LineNumber ?? 0) + 1, e.Message); }
            catch (Exception e) when (e is InvalidDataException or InvalidOperationException or NullReferenceException) { job.Fault(file, 1, e.Message); }
        }
        return $"{objects} scattered objects";
    }
}
