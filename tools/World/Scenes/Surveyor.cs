using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;

namespace Nerrin.World.Scenes;

/// <summary>Tells a scene's Yard which cells and edges are blocked by scenery. Both the client and the server use that list.</summary>
static class Surveyor
{
    /// <summary>In metres: the length of a cell's side, as in the table Game, and how far from the centre of the scene cells are checked.</summary>
    const float Cell = 2, Reach = 24;
    /// <summary>A cell or an edge is tested at its centre and this many metres to each side. Each of these points must have this much room.</summary>
    const float Spread = 0.6f, Room = 0.4f;
    /// <summary>The radius that is kept free around growing spots, and around the places that the yard lists as "keptFree".</summary>
    const float SpotRadius = 0.4f;

    /// <summary>The directions from the middle of a cell to its floor, front, right, back and left.</summary>
    static readonly Vector2[] sides = [Vector2.Zero, -Vector2.UnitY, Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX];

    public static void Survey(JsonObject scene)
    {
        var parts = Components(scene, Matrix3x2.Identity).ToList();
        if (parts.Find(part => (string?)part.Data["type"] == "Yard").Data is not { } yard) return;
        var things = parts.Where(part => (string?)part.Data["type"] is "Obstacle" or "GrowingSpot").Select(Distance).ToList();
        foreach (var place in yard["keptFree"]?.AsArray() ?? [])
            things.Add(point => Vector2.Distance(point, new Vector2(Number(place![0]), Number(place[1]))) - SpotRadius);
        yard.AsObject().Remove("keptFree");
        var cells = Enumerable.Range(1 - (int)(Reach / Cell), 2 * (int)(Reach / Cell)).ToList();
        yard["blocked"] = new JsonArray([..
            from x in cells from z in cells from side in Enumerable.Range(0, sides.Length)
            where Probes(x, z, sides[side]).Any(probe => things.Exists(distance => distance(probe) < Room))
            select new JsonArray(x, z, side)]);
    }

    /// <summary>Finds enemies that would be inside something solid, where no hero could hit them.</summary>
    public static void CheckSeats(string name, JsonObject scene, Job job)
    {
        var things = Components(scene, Matrix3x2.Identity).Where(part => (string?)part.Data["type"] == "Obstacle").Select(Distance).ToList();
        foreach (var (_, at, happening) in job.Seats.Where(seat => seat.Scene == name && things.Exists(distance => distance(seat.At) < 0)))
            job.Fault(happening, FormattableString.Invariant($"Event {happening.Number("Id")}: something solid stands at {at.X:0.#}, {at.Y:0.#} in {name}.json, so no hero could reach the enemy there"));
    }

    /// <summary>
    /// For developers: draws dots on ground that has nothing on it, if the scene says "safeRegion": [its id, the side of its field]. The client shows
    /// the image rotated by 180 degrees.
    /// </summary>
    public static void DrawSafeRegion(JsonObject scene, Job job)
    {
        const int Pixels = 272, Gap = 4;
        if (scene["safeRegion"] is not JsonArray { Count: 2 } wish) return;
        scene.Remove("safeRegion");
        var side = Number(wish[1]);
        var things = Components(scene, Matrix3x2.Identity).Where(part => (string?)part.Data["type"] == "Obstacle").Select(Distance).ToList();
        job.Write(AssetStep.Packed($"Res/Other/MapRegion/{wish[0]}_0.bmp"), Models.Sketch.Png(Pixels, (x, y) =>
        {
            var at = new Vector2(0.5f - (x + 0.5f) / Pixels, (y + 0.5f) / Pixels - 0.5f) * side;
            return new Vector4(0.5f, 1, 0.9f, x % Gap == 0 && y % Gap == 0 && things.TrueForAll(distance => distance(at) > Room) ? 1 : 0);
        }));
    }

    static IEnumerable<Vector2> Probes(int x, int z, Vector2 side) =>
        from dx in Steps(side.X) from dz in Steps(side.Y) select (new Vector2(x, z) + (side - Vector2.One) / 2) * Cell + new Vector2(dx, dz);

    static float[] Steps(float across) => across == 0 ? [-Spread, 0, Spread] : [0];

    static Func<Vector2, float> Distance((JsonNode Data, Matrix3x2 Place) part)
    {
        Matrix3x2.Invert(part.Place, out var toLocal);
        var half = part.Data["size"] is JsonArray size ? new Vector2(Number(size[0]), Number(size[1])) / 2 : Vector2.Zero;
        var radius = half != Vector2.Zero ? 0 : part.Data["radius"] is { } given ? Number(given) : SpotRadius;
        return point => Vector2.Max(Vector2.Abs(Vector2.Transform(point, toLocal)) - half, Vector2.Zero).Length() - radius;
    }

    /// <summary>All components, with the position of their object on the ground. Scales are ignored, since obstacles are measured in metres.</summary>
    static IEnumerable<(JsonNode Data, Matrix3x2 Place)> Components(JsonNode node, Matrix3x2 parent)
    {
        var place = Matrix3x2.CreateRotation(-float.DegreesToRadians(Number(node["rotation"]?[1])))
            * Matrix3x2.CreateTranslation(Number(node["position"]?[0]), Number(node["position"]?[2])) * parent;
        return (node["components"]?.AsArray() ?? []).Select(data => (data!, place))
            .Concat((node["children"]?.AsArray() ?? []).SelectMany(child => Components(child!, place)));
    }

    // The number may come from a file or from Gardener, with or without decimals.
    static float Number(JsonNode? value) => value == null ? 0 : float.Parse(value.ToJsonString(), System.Globalization.CultureInfo.InvariantCulture);
}
