using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>The obstacles of a place, as circles and rectangles on the ground. Y is the world's z.</summary>
public sealed class Scenery(IReadOnlyList<Scenery.Obstacle> obstacles)
{
    /// <summary>Metres between the points at which a path is checked against a rectangle.</summary>
    const float Stride = 0.2f;

    /// <param name="Radius">For a rectangle, the radius of the circle around it.</param>
    /// <param name="Half">Half the lengths of a rectangle's sides, across and along; zero for a circle.</param>
    public readonly record struct Obstacle(Vector2 Middle, float Radius, Vector2 Half, Vector2 Along);

    public static Scenery None { get; } = new([]);

    /// <summary>Reads the obstacles that stop heroes from the packed scene itself, so that client and server use the same ones.</summary>
    public static Scenery Read(string world, string sceneName) => new([.. Marks(world, sceneName, "Obstacle").Select(mark =>
        Shape(mark.Data, new Vector2(mark.Place.M41, mark.Place.M43), Vector2.Normalize(new Vector2(mark.Place.M31, mark.Place.M33))))]);

    /// <summary>The blocked cells and sides of the scene's yard, as the packer has listed them.</summary>
    public static HashSet<(int X, int Z, int Side)> BlockedInYard(string world, string sceneName) =>
        [.. Marks(world, sceneName, "Yard").SelectMany(yard => SceneNode.Entries(yard.Data["blocked"])).Select(at => ((int)at[0]!, (int)at[1]!, (int)at[2]!))];

    /// <summary>All components of a type in the packed scene, each with the place of its object.</summary>
    public static IEnumerable<(Matrix4x4 Place, JsonNode Data)> Marks(string world, string sceneName, string type) =>
        from node in SceneNode.Read(world, sceneName).Tree
        from component in node.Components
        where SceneNode.TypeOf(component) == type
        select (node.Place, component);

    /// <summary>Whether a body of that radius can go straight from one point to another.</summary>
    public bool IsFree(Vector2 from, Vector2 to, float radius) => !obstacles.Any(obstacle =>
        Vector2.Distance(Nearest(from, to, obstacle.Middle), obstacle.Middle) < obstacle.Radius + radius
        && (obstacle.Half == Vector2.Zero || Touches(obstacle, from, to, radius)));

    public WayRound WaysFor(float radius) => new((from, to) => IsFree(from, to, radius));

    static bool Touches(Obstacle rectangle, Vector2 from, Vector2 to, float radius)
    {
        var (along, strides) = (rectangle.Along, 1 + (int)(Vector2.Distance(from, to) / Stride));
        for (var i = 0; i <= strides; i++)
        {
            var offset = Vector2.Lerp(from, to, (float)i / strides) - rectangle.Middle;
            var local = new Vector2(offset.X * along.Y - offset.Y * along.X, Vector2.Dot(offset, along));
            if (Vector2.Max(Vector2.Abs(local) - rectangle.Half, Vector2.Zero).Length() <= radius) return true;
        }
        return false;
    }

    /// <summary>The point of a path that comes closest to <paramref name="other"/>.</summary>
    static Vector2 Nearest(Vector2 from, Vector2 to, Vector2 other) =>
        from == to ? from : Vector2.Lerp(from, to, float.Clamp(Vector2.Dot(other - from, to - from) / (to - from).LengthSquared(), 0, 1));

    static Obstacle Shape(JsonNode obstacle, Vector2 middle, Vector2 along)
    {
        var half = obstacle["size"] is JsonArray size ? new Vector2((float)size[0]!, (float)size[1]!) / 2 : Vector2.Zero;
        return new Obstacle(middle, (float?)obstacle["radius"] ?? half.Length(), half, along);
    }
}
