using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;
using System.Threading.Tasks;

namespace Nerrin.World.Models;

/// <summary>Bakes the soft shade that scenery casts on the ground of its scene: for each spot, how much of the sky is hidden from there.</summary>
sealed class Shade(Job job, Scenery scenery)
{
    const int Pixels = 512, Directions = 32;
    /// <summary>The largest side of the shaded square, in metres. Anything beyond it is never seen up close.</summary>
    const float Widest = 140;
    /// <summary>How many shades the image has from light to dark. More wouldn't be visible, and would make its file larger.</summary>
    const int Steps = 48;
    const float Presence = 1.7f;
    /// <summary>The share of the sky that counts, from overhead down. Things that are low and far away cast no shade.</summary>
    const float Sky = 0.92f;

    readonly Shelf shelf = new(job, "Models");

    /// <summary>Bakes the shade, and gives it to the scene's ground as an image.</summary>
    public void Lay(string name, JsonObject scene, float size)
    {
        if (scene["children"]?.AsArray().FirstOrDefault(child => (string?)child!["name"] == "Ground") is not { } ground) return;
        var side = Math.Min(size, Widest);
        var things = scenery.Things(scene, Matrix4x4.Identity).ToList();
        var sources = things.Select(thing => thing.Model).Append("palette").Distinct().Select(scenery.FileOf);
        var path = AssetStep.Packed($"Res/Scenes/{name}/Scene/shade.png");
        job.Write(path, shelf.Take($"shade {name}", sources, () => new() { ["png"] = Picture(things, side) }, $"{side}{string.Concat(things)}")["png"]);
        (ground["components"] ??= new JsonArray()).AsArray().Add((JsonNode)new JsonObject { ["type"] = "SoftShade", ["map"] = $"Res/Scenes/{name}/Scene/shade.png", ["side"] = side });
    }

    byte[] Picture(List<(string Model, Matrix4x4 Place)> things, float side)
    {
        var triangles = things.SelectMany(Triangles).ToList();
        var hidden = new int[Pixels * Pixels];
        Parallel.For(0, Directions, number =>
        {
            var seen = Shadow(triangles, Toward(number), Pixels / side);
            lock (hidden) for (var i = 0; i < seen.Length; i++) if (seen[i]) hidden[i]++;
        });
        return Sketch.Png(Pixels, (x, y) => new Vector4(new Vector3(MathF.Round(Depth(hidden, x, Pixels - 1 - y) * Steps) / Steps), 1));
    }

    /// <summary>The corners of a thing's triangles, with their heights above its base: a thing on a hill shades the hill.</summary>
    IEnumerable<Vector3> Triangles((string Model, Matrix4x4 Place) thing)
    {
        if (scenery.SolidOf(thing.Model) is not ({ } solid, var scale, true)) return [];
        var place = Matrix4x4.CreateScale(scale) * thing.Place;
        return solid.Indices.Select(i => Vector3.Transform(solid.Positions[i], place) - new Vector3(0, thing.Place.Translation.Y, 0));
    }

    /// <summary>
    /// How far a shadow moves for each metre of height if the light comes from one part of the sky. All parts cast equally much light on the ground.
    /// </summary>
    static Vector2 Toward(int number)
    {
        var share = (number + 0.5f) / Directions * Sky;
        var (sin, cos) = MathF.SinCos(number * MathF.PI * (3 - MathF.Sqrt(5)));
        return new Vector2(cos, sin) * MathF.Sqrt(share / (1 - share));
    }

    static bool[] Shadow(List<Vector3> corners, Vector2 way, float scale)
    {
        var seen = new bool[Pixels * Pixels];
        for (var i = 0; i < corners.Count; i += 3)
        {
            var (a, b, c) = (Fall(corners[i]), Fall(corners[i + 1]), Fall(corners[i + 2]));
            var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
            // Only the sides of a body that face the light are drawn: the others fall on the same shade.
            if (Edge(a, b, c) >= 0) continue;
            for (var y = Math.Max(0, (int)min.Y); y <= Math.Min(Pixels - 1, (int)max.Y); y++)
                for (var x = Math.Max(0, (int)min.X); x <= Math.Min(Pixels - 1, (int)max.X); x++)
                {
                    var at = new Vector2(x + 0.5f, y + 0.5f);
                    if (Edge(a, b, at) <= 0 && Edge(b, c, at) <= 0 && Edge(c, a, at) <= 0) seen[y * Pixels + x] = true;
                }
        }
        return seen;

        Vector2 Fall(Vector3 p) => (new Vector2(p.X, p.Z) + way * Math.Max(0, p.Y)) * scale + new Vector2(Pixels / 2f);
    }

    static float Edge(Vector2 from, Vector2 to, Vector2 at) => (to.X - from.X) * (at.Y - from.Y) - (to.Y - from.Y) * (at.X - from.X);

    /// <summary>The mean of a spot and its neighbours, since such a small number of sky parts would be visible as stripes. At its rim the image is clear.</summary>
    static float Depth(int[] hidden, int x, int y)
    {
        if (x is 0 or Pixels - 1 || y is 0 or Pixels - 1) return 0;
        var sum = 0f;
        for (var dy = -1; dy <= 1; dy++)
            for (var dx = -1; dx <= 1; dx++)
                sum += hidden[(y + dy) * Pixels + x + dx] / 9f;
        // Under a tree only a part of the sky is hidden, but the eye expects to see its shade there.
        return 1 - MathF.Pow(1 - sum / Directions, Presence);
    }
}
