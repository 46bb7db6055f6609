using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Nerrin.World.Models;

namespace Nerrin.World.Scenes;

/// <summary>Replaces the "scatter" entries of one scene with the objects that they stand for.</summary>
sealed class Gardener(Ground ground, Func<string, float> heightOf)
{
    const int TriesForEach = 80;
    /// <summary>The approximate distance between groups, in metres.</summary>
    const float GroupSize = 7;
    /// <summary>How many metres the rectangles along a line overlap, since there would otherwise be gaps in a bend.</summary>
    const float Overlap = 0.3f;

    /// <summary>An obstacle that is this wide and this high, in metres, hides anyone behind it.</summary>
    const float WideEnough = 2, HighEnough = 2.5f;

    /// <summary>The floor is thick enough that nothing can fall through it within one physics step.</summary>
    const float FloorDepth = 4;

    static readonly JsonSerializerOptions strict = new()
    {
        PropertyNameCaseInsensitive = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    readonly List<(Vector2 At, float Radius, float Solid)> taken = [];
    readonly Dictionary<string, float> heights = [];

    public int Planted { get; private set; }

    public void Expand(JsonObject parent)
    {
        foreach (var child in parent["children"]?.AsArray() ?? []) Expand(child!.AsObject());
        if (parent["scatter"] is not JsonArray entries) return;
        parent.Remove("scatter");
        var children = (parent["children"] ??= new JsonArray()).AsArray();
        foreach (var entry in entries.Deserialize<Scatter[]>(strict)!)
        {
            if (entry.Of.Length == 0) throw new InvalidDataException("an entry of \"scatter\" needs something in \"of\"");
            foreach (var (i, place) in entry.At.Concat(Border(entry)).Concat(Strew(entry)).Index())
            {
                children.Add((JsonNode)Plant(entry, entry.Of[i % entry.Of.Length], place, (string?)parent["layer"]));
                if (entry.Leaves != null) children.Add((JsonNode)Plant(new Scatter(), entry.Leaves, place, (string?)parent["layer"]));
            }
        }
    }

    /// <summary>Gives the scene obstacles for the solid areas of its ground: a circle for a patch, a row of rectangles for a line.</summary>
    public void FenceOff(JsonObject scene)
    {
        foreach (var (name, area) in ground.Areas.Where(entry => entry.Value.Solid))
        {
            foreach (var patch in area.Patches) Add(name, new Vector2(patch), turn: 0, Obstacle(patch[2]));
            foreach (var (halfWidth, points) in area.Courses)
                foreach (var (from, to) in points.Zip(points.Skip(1)))
                {
                    var along = to - from;
                    var size = new JsonArray(Round(2 * halfWidth), Round(along.Length() + Overlap));
                    var turn = float.RadiansToDegrees(MathF.Atan2(along.X, along.Y));
                    Add(name, (from + to) / 2, turn, new JsonObject { ["type"] = "Obstacle", ["size"] = size });
                }
        }

        void Add(string name, Vector2 at, float turn, JsonNode obstacle) => (scene["children"] ??= new JsonArray()).AsArray().Add((JsonNode)new JsonObject
        {
            ["name"] = name,
            ["position"] = new JsonArray(Round(at.X), 0, Round(at.Y)),
            ["rotation"] = new JsonArray(0, Round(turn), 0),
            ["components"] = new JsonArray(obstacle),
        });
    }

    /// <summary>Gives the first object on the layer "floor" a block that bodies can fall on, at the height at which people walk.</summary>
    public void LayFloor(JsonObject scene)
    {
        if (scene["children"]?.AsArray().FirstOrDefault(child => (string?)child!["layer"] == "floor") is not { } floor) return;
        (floor["components"] ??= new JsonArray()).AsArray().Add(Box(ground.Size[0], -FloorDepth, ground.Size[1]));
    }

    /// <summary>A box collider that stands on the ground; with a height below 0 it reaches into the ground.</summary>
    static JsonNode Box(float width, float height, float depth) => new JsonObject
    {
        ["type"] = "BoxCollider",
        ["center"] = new JsonArray(0, Round(height / 2), 0),
        ["size"] = new JsonArray(Round(width), Round(Math.Abs(height)), Round(depth)),
    };

    /// <summary>An upright capsule collider, with its lower cap below the ground.</summary>
    static JsonNode Post(float radius, float height) => new JsonObject
    {
        ["type"] = "CapsuleCollider",
        ["center"] = new JsonArray(0, Round((height - radius) / 2), 0),
        ["radius"] = Round(radius),
        ["height"] = Round(height + radius),
    };

    float Height(string model) => heights.TryGetValue(model, out var known) ? known : heights[model] = heightOf(model);

    IEnumerable<float[]> Border(Scatter entry)
    {
        if (entry.Border is not [var half, var apart]) yield break;
        for (var turn = 0; turn < 360; turn += 90)
            for (var along = apart / 2 - half; along < half; along += apart)
            {
                var at = Vector2.Transform(new Vector2(along, half), Matrix3x2.CreateRotation(-float.DegreesToRadians(turn)));
                if (!ground.Areas.Values.Any(area => area.Solid && area.Inside(at.X, at.Y) > -apart / 2)
                    && !taken.Exists(thing => Vector2.Distance(thing.At, at) < thing.Solid)) yield return [at.X, at.Y, turn];
            }
    }

    static JsonNode Obstacle(float radius) => new JsonObject { ["type"] = "Obstacle", ["radius"] = Round(radius) };

    /// <summary>Chooses the random positions of an entry, and returns them in the form of <see cref="Scatter.At"/>.</summary>
    List<float[]> Strew(Scatter entry)
    {
        var dice = new Random(entry.Seed);
        var places = new List<float[]>();
        for (var tries = 0; places.Count < entry.Count && tries < entry.Count * TriesForEach; tries++)
        {
            var at = new Vector2(Between(entry.Within[0], entry.Within[2]), Between(entry.Within[1], entry.Within[3]));
            if (Fits(entry, at) && !places.Exists(other => Vector2.Distance(new Vector2(other), at) < entry.Apart))
                places.Add([at.X, at.Y, Between(0, 360), Between(entry.Scale[0], entry.Scale[1])]);
        }
        return places;

        float Between(float least, float most) => float.Lerp(least, most, dice.NextSingle());
    }

    bool Fits(Scatter entry, Vector2 at)
    {
        var (x, z) = (at.X, at.Y);
        if (entry.Outside.Any(box => x > box[0] && z > box[1] && x < box[2] && z < box[3])) return false;
        if (Noise.At(x / GroupSize + entry.Seed * 17, z / GroupSize) < entry.Groups) return false;
        var area = entry.On == null ? null
            : ground.Areas.GetValueOrDefault(entry.On) ?? throw new InvalidDataException($"the ground has no area '{entry.On}'");
        if (area?.Inside(x, z) is { } inside && (inside < entry.Inside[0] || inside > entry.Inside[1])) return false;
        if (ground.Areas.Values.Any(other => other.Bare && !ReferenceEquals(other, area) && other.Inside(x, z) > -entry.Room)) return false;
        return !taken.Exists(other => Vector2.DistanceSquared(other.At, at) < other.Radius * other.Radius);
    }

    JsonObject Plant(Scatter entry, string model, float[] place, string? layer)
    {
        var (x, z, scale) = (place[0], place[1], place.Length > 3 ? place[3] : 1);
        if (entry.Leaves == null && entry.Width >= WideEnough && Height(model) * scale >= HighEnough)
            throw new InvalidDataException($"players couldn't see a fight behind '{model}': say what it \"leaves\" while it fades");
        if (Math.Max(entry.Room, entry.Solid) is > 0 and var room) taken.Add((new Vector2(x, z), room * scale, entry.Solid * scale));
        Planted++;

        var components = entry.Components?.DeepClone().AsArray() ?? [];
        if (components.FirstOrDefault(component => (string?)component!["type"] == "Obstacle")?["size"] is JsonArray size)
            components.Add(Box((float)size[0]!, Height(model), (float)size[1]!));
        if (entry.Solid > 0)
        {
            components.Add(Obstacle(entry.Solid * scale));
            components.Add(Post(entry.Solid, Height(model)));
        }
        if (entry.Leaves != null) components.Add((JsonNode)new JsonObject { ["type"] = "AutoHideObject" });
        var planted = new JsonObject
        {
            ["name"] = Path.GetFileNameWithoutExtension(model),
            ["template"] = model.Contains('/') ? model : $"Res/Models/{model}.glb",
            ["position"] = new JsonArray(Round(x), Round(ground.HeightAt(x, z)), Round(z)),
            ["rotation"] = new JsonArray(0, Round(place.ElementAtOrDefault(2)), 0),
            ["scale"] = Round(scale),
            ["components"] = components,
        };
        // The collider itself must have the layer, since queries check the layer of its own object.
        if (layer != null && components.Count > 0) planted["layer"] = layer;
        return planted;
    }

    static double Round(float f) => Math.Round(f, 2);
}
