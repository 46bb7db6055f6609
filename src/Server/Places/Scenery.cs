using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>What stands in the way in a place, as circles on the ground. Y is the world's z.</summary>
public sealed class Scenery(IReadOnlyList<(Vector2 Middle, float Radius)> circles)
{
    public static Scenery None { get; } = new([]);

    /// <summary>Takes the obstacles that stop heroes out of the packed scene itself, so that both sides know the same ones.</summary>
    public static Scenery Read(string world, string sceneName)
    {
        var file = Path.Combine(world, $"res/scenes/{sceneName}/scene/{sceneName}.scene.bundle".ToLowerInvariant());
        // The client names a missing scene, and shows empty ground in its place.
        return File.Exists(file) ? new Scenery([.. Obstacles(JsonNode.Parse(File.ReadAllText(file))!, Matrix4x4.Identity)]) : None;
    }

    /// <summary>Whether a body of that radius can go straight from one point to another.</summary>
    public bool IsFree(Vector2 from, Vector2 to, float radius) =>
        circles.All(circle => Vector2.Distance(Nearest(from, to, circle.Middle), circle.Middle) >= circle.Radius + radius);

    /// <summary>The point of a way that comes nearest to another.</summary>
    static Vector2 Nearest(Vector2 from, Vector2 to, Vector2 other) =>
        from == to ? from : Vector2.Lerp(from, to, float.Clamp(Vector2.Dot(other - from, to - from) / (to - from).LengthSquared(), 0, 1));

    static IEnumerable<(Vector2, float)> Obstacles(JsonNode node, Matrix4x4 parent)
    {
        var turn = Vector3.DegreesToRadians(Triple(node["rotation"], 0));
        var place = Matrix4x4.CreateScale(Triple(node["scale"], 1)) * Matrix4x4.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z)
            * Matrix4x4.CreateTranslation(Triple(node["position"], 0)) * parent;
        var own = Entries(node["components"])
            .Where(component => (string?)component["type"] == "Obstacle")
            .Select(obstacle => (new Vector2(place.M41, place.M43), Reach(obstacle)));
        return own.Concat(Entries(node["children"]).SelectMany(child => Obstacles(child, place)));
    }

    /// <summary>A rectangle counts as the circle around it.</summary>
    static float Reach(JsonNode obstacle) =>
        obstacle["size"] is JsonArray size ? float.Hypot((float)size[0]!, (float)size[1]!) / 2 : (float?)obstacle["radius"] ?? 0;

    static IEnumerable<JsonNode> Entries(JsonNode? list) => list?.AsArray().OfType<JsonNode>() ?? [];

    static Vector3 Triple(JsonNode? value, float usual) =>
        value is JsonArray list ? new Vector3((float)list[0]!, (float)list[1]!, (float)list[2]!) : new Vector3((float?)value ?? usual);
}
