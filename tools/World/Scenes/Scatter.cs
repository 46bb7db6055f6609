using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Nerrin.World.Models;

namespace Nerrin.World.Scenes;

/// <summary>
/// "scatter" of a scene's object: many copies strewn over a field, always in the same places.
/// They stand on the hills of a ground recipe and keep off its paths.
/// </summary>
public sealed record Scatter
{
    /// <summary>Model recipes or templates to choose from.</summary>
    public string[] Of { get; init; } = [];
    public int Count { get; init; }
    /// <summary>Least x, least z, most x, most z.</summary>
    public float[] Within { get; init; } = [-20, -20, 20, 20];
    public float[][] Outside { get; init; } = [];
    /// <summary>Least distance to the others of this entry.</summary>
    public float Apart { get; init; } = 1;
    public float[] Scale { get; init; } = [0.8f, 1.25f];
    public string? Ground { get; init; }
    /// <summary>They stand in groups where this is above 0: only noise above it lets one grow.</summary>
    public float Groups { get; init; }
    public int Seed { get; init; } = 1;
    public string? Layer { get; init; }
    public string? Tag { get; init; }
    /// <summary>Components that each copy gets.</summary>
    public JsonArray? Components { get; init; }

    static readonly JsonSerializerOptions options = new() { PropertyNameCaseInsensitive = true, UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow };

    public static int Expand(JsonObject o, string source)
    {
        var made = 0;
        if (o["children"] is JsonArray children)
            foreach (var child in children) made += Expand(child!.AsObject(), source);
        if (o["scatter"] is not JsonArray entries) return made;
        o.Remove("scatter");
        if (o["children"] is not JsonArray into) o["children"] = into = [];
        foreach (var entry in entries)
            foreach (var copy in entry.Deserialize<Scatter>(options)!.Copies(source)) { into.Add((JsonNode)copy); made++; }
        return made;
    }

    IEnumerable<JsonObject> Copies(string source)
    {
        var ground = Ground == null ? null
            : Recipe.Read(Path.Combine(source, "models", Ground + ".json"), Recipe.ReadPalette(Path.Combine(source, "models", "palette.json"))).Ground;
        var dice = new Random(Seed);
        var taken = new List<Vector2>();
        for (var tries = 0; taken.Count < Count && tries < Count * 60; tries++)
        {
            var x = Within[0] + dice.NextSingle() * (Within[2] - Within[0]);
            var z = Within[1] + dice.NextSingle() * (Within[3] - Within[1]);
            if (Outside.Any(a => x > a[0] && z > a[1] && x < a[2] && z < a[3])) continue;
            if (Groups > 0 && Models.Ground.Noise(x * 0.13f + Seed * 17, z * 0.13f) < Groups) continue;
            if (ground != null && ground.PathAt(x, z) + ground.WaterAt(x, z) > 0.05f) continue;
            if (taken.Any(t => Vector2.DistanceSquared(t, new Vector2(x, z)) < Apart * Apart)) continue;
            taken.Add(new Vector2(x, z));
            var of = Of[dice.Next(Of.Length)];
            var copy = new JsonObject
            {
                ["name"] = Path.GetFileNameWithoutExtension(of),
                ["template"] = of.Contains('/') ? of : $"Res/Models/{of}.glb",
                ["position"] = new JsonArray(Round(x), Round(ground?.HeightAt(x, z) ?? 0), Round(z)),
                ["rotation"] = new JsonArray(0, Round(dice.NextSingle() * 360), 0),
                ["scale"] = Round(Scale[0] + dice.NextSingle() * (Scale[1] - Scale[0])),
            };
            if (Layer != null) copy["layer"] = Layer;
            if (Tag != null) copy["tag"] = Tag;
            if (Components != null) copy["components"] = Components.DeepClone();
            yield return copy;
        }
    }

    static double Round(float f) => Math.Round(f, 2);
}
