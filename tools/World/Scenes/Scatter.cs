using System.Linq;
using System.Text.Json.Nodes;

namespace Nerrin.World.Scenes;

/// <summary>
/// An entry of "scatter" in a scene's object: copies of models on the ground, in given or random positions. The random ones are the same in every build.
/// </summary>
public sealed record Scatter
{
    /// <summary>The model recipes or templates that the copies are chosen from.</summary>
    public string[] Of { get; init; } = [];
    /// <summary>Copies in given positions, which use the models in turn: x, z and, optionally, the rotation and the scale.</summary>
    public float[][] At { get; init; } = [];

    /// <summary>
    /// A square of copies around the centre, each facing outwards: half the square's side, and the distance between copies. None is placed inside anything solid.
    /// </summary>
    public float[]? Border { get; init; }

    /// <summary>How many copies are placed at random, if there is room for them.</summary>
    public int Count { get; init; }
    /// <summary>The area for random positions: least x, least z, greatest x, greatest z.</summary>
    public float[] Within { get; init; } = [-20, -20, 20, 20];
    public float[][] Outside { get; init; } = [];
    /// <summary>Copies are placed only in this area of the ground, and only this many metres inside its edge, from and to; negative is outside.</summary>
    public string? On { get; init; }
    public float[] Inside { get; init; } = [0, float.MaxValue];
    /// <summary>The smallest distance between two copies of this entry.</summary>
    public float Apart { get; init; } = 1;
    /// <summary>From 0 to 1: the higher, the more the copies stand in groups.</summary>
    public float Groups { get; init; }
    public float[] Scale { get; init; } = [0.8f, 1.25f];
    public int Seed { get; init; } = 1;

    /// <summary>The radius around each copy that must be clear of bare areas, and that later entries leave free.</summary>
    public float Room { get; init; }
    /// <summary>The radius around each copy that nobody can walk into, and that stops bodies and shots.</summary>
    public float Solid { get; init; }
    /// <summary>The model that replaces a copy while the copy would hide the hero.</summary>
    public string? Leaves { get; init; }
    /// <summary>Components that each copy gets.</summary>
    public JsonArray? Components { get; init; }

    /// <summary>How much room a copy takes up in a walker's way, in metres.</summary>
    internal float Width => Components?.FirstOrDefault(component => (string?)component!["type"] == "Obstacle")?["size"] is JsonArray size
        ? size.Max(side => (float)side!) : 2 * Solid;
}
