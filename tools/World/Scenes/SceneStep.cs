using System;
using System.Collections.Concurrent;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Text.Json.Nodes;
using Nerrin.World.Models;

namespace Nerrin.World.Scenes;

/// <summary>
/// Packs the scenes under world/scenes: trees of objects, in which each "scatter" entry is replaced with the many objects that it stands for. These
/// are placed on the ground that the top object names as "ground".
/// </summary>
public static class SceneStep
{
    public static string Run(Job job)
    {
        var objects = 0;
        var scenery = new Scenery(job);
        var (cartographer, shade) = (new Cartographer(job, scenery), new Shade(job, scenery));
        var heights = new ConcurrentDictionary<string, float>();
        foreach (var file in job.Files("scenes", "*.json"))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            try
            {
                var scene = Read(file);
                var ground = (string?)scene["ground"];
                var land = TakeGround(scene, job);
                var gardener = new Gardener(land, model => heights.GetOrAdd(model, _ => HeightOf(model, job)));
                gardener.Expand(scene);
                gardener.FenceOff(scene);
                gardener.LayFloor(scene);
                Surveyor.Survey(scene);
                Surveyor.CheckSeats(name, scene, job);
                Surveyor.DrawSafeRegion(scene, job);
                if (ground != null) cartographer.Draw(name, scene, ground);
                shade.Lay(name, scene, land.Size[0]);
                new LevelCheck(Path.Combine(job.Source, "scripts")).Check(scene);
                new Detacher(job).Detach(scene);
                objects += gardener.Planted;
                job.Write(AssetStep.Packed($"Res/Scenes/{name}/scene/{name}.scene"), scene.ToJsonString());
            }
            catch (JsonException e) { job.Fault(file, (int)(e.LineNumber ?? 0) + 1, e.Message); }
            catch (Exception e) when (e is InvalidDataException or IOException or InvalidOperationException or IndexOutOfRangeException)
            {
                job.Fault(file, 1, e.Message);
            }
        }
        return $"{objects} scattered objects";
    }

    /// <summary>
    /// Reads a scene's file. A scene that is "based" on another one has the same things in the same places, plus its own "children". Under "instead"
    /// it lists the models, colours or other words that it replaces.
    /// </summary>
    static JsonObject Read(string file)
    {
        var scene = JsonNode.Parse(File.ReadAllText(file), documentOptions: JsonCheck.Relaxed)!.AsObject();
        if ((string?)scene["based"] is not { } based) return scene;
        var other = Read(Path.Combine(Path.GetDirectoryName(file)!, based + ".json"));
        foreach (var (word, instead) in scene["instead"]!.AsObject())
            if (!Replace(other, word, (string)instead!)) throw new InvalidDataException($"'{based}' has no '{word}' to replace");
        foreach (var child in scene["children"]?.AsArray().ToList() ?? []) other["children"]!.AsArray().Add(child!.DeepClone());
        return other;
    }

    static bool Replace(JsonNode? node, string word, string instead)
    {
        var found = false;
        if (node is JsonObject tree) foreach (var child in tree.Select(entry => entry.Value).ToList()) found |= Replace(child, word, instead);
        else if (node is JsonArray list) foreach (var child in list.ToList()) found |= Replace(child, word, instead);
        else if (node?.GetValueKind() == JsonValueKind.String && (string)node! == word)
        {
            node.ReplaceWith(instead);
            found = true;
        }
        return found;
    }

    /// <summary>The approximate height of a model; a template counts as one metre.</summary>
    static float HeightOf(string model, Job job)
    {
        var file = Path.Combine(job.Source, "models", model + ".json");
        if (!File.Exists(file)) return 1;
        var recipe = Recipe.Read(file, palette: []);
        return recipe.Scale * recipe.Parts.Values.SelectMany(shapes => shapes).Select(Top).DefaultIfEmpty().Max();

        static float Top(Shape shape) => shape switch
        {
            { Loft: { } rings } => rings.Max(ring => ring[1]),
            { Blob: { } blob } => blob[1] + blob[Math.Min(4, blob.Length - 1)],
            { Box: { } box } => box[1] + box[4] / 2,
            _ => 0,
        };
    }

    static Ground TakeGround(JsonObject scene, Job job)
    {
        if ((string?)scene["ground"] is not { } name) return new Ground();
        scene.Remove("ground");
        return Recipe.Read(Path.Combine(job.Source, "models", name + ".json"), palette: []).Ground
            ?? throw new InvalidDataException($"the recipe '{name}' has no ground");
    }
}
