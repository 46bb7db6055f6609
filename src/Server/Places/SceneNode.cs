using System.IO;
using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>An object in a packed scene, with only as much of it as the server needs.</summary>
sealed class SceneNode(JsonNode data, Matrix4x4 parent)
{
    public string Name => (string?)data["name"] ?? "";
    public Matrix4x4 Place { get; } = Local(data) * parent;
    public Vector2 Ground => new(Place.M41, Place.M43);

    public IEnumerable<JsonNode> Components => Entries(data["components"]);

    /// <summary>This object and all objects below it.</summary>
    public IEnumerable<SceneNode> Tree => Entries(data["children"]).SelectMany(child => new SceneNode(child, Place).Tree).Prepend(this);

    /// <summary>Reads a packed scene. If there is none, the result is empty: the client reports the problem, and shows bare ground.</summary>
    public static SceneNode Read(string world, string sceneName)
    {
        var file = Path.Combine(world, $"res/scenes/{sceneName}/scene/{sceneName}.scene.bundle".ToLowerInvariant());
        return Parse(File.Exists(file) ? File.ReadAllText(file) : "{}");
    }

    public static SceneNode Parse(string json) => new(JsonNode.Parse(json)!, Matrix4x4.Identity);

    public JsonNode? Component(string type) => Components.FirstOrDefault(component => TypeOf(component) == type);

    public static string TypeOf(JsonNode component) => (string?)component["type"] ?? "";

    /// <summary>The component's value with that name. Upper and lower case are treated alike, as in the client.</summary>
    public static JsonNode? Member(JsonNode component, string name) =>
        component.AsObject().FirstOrDefault(member => member.Key.Equals(name, StringComparison.OrdinalIgnoreCase)).Value;

    public static IEnumerable<JsonNode> Entries(JsonNode? list) => list?.AsArray().OfType<JsonNode>() ?? [];

    public static Vector3 Triple(JsonNode? value, float usual) =>
        value is JsonArray list ? new Vector3((float)list[0]!, (float)list[1]!, (float)list[2]!) : new Vector3((float?)value ?? usual);

    static Matrix4x4 Local(JsonNode node)
    {
        var turn = Vector3.DegreesToRadians(Triple(node["rotation"], 0));
        return Matrix4x4.CreateScale(Triple(node["scale"], 1)) * Matrix4x4.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z)
            * Matrix4x4.CreateTranslation(Triple(node["position"], 0));
    }
}
