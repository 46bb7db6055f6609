using System.Linq;
using System.Text.Json.Nodes;

namespace Nerrin.World.Scenes;

/// <summary>
/// An entry of "scatter" in a scene's object: copies of models on the ground, in given or random places. The random ones are the same in every
/// build.
/// </summary>
public sealed record Scatter
{
    /// <summary>The model recipes or templates from which the copies are chosen.</summary>
    public string[] Of { get; init; } = [];
    /// <summary>Copies in given places, which take the models in turn: x, z and, where wanted, the turn and the scale.</summary>
    public float[][] At { get; init; } = [];

    /// <summary>
    /// A square of copies around the middle, each facing outwards: half the square's side, and the distance from one copy to the next. None stands
    /// inside of something solid.
    /// </summary>
    public float[]? Border { get; init; }

    /// <summary>How many copies stand in random places, if there is room for them.</summary>
    public int Count { get; init; }
    /// <summary>The area for random places: least x, least z, greatest x, greatest z.</summary>
    public float[] Within { get; init; } = [-20, -20, 20, 20];
    public float[][] Outside { get; init; } = [];
    /// <summary>
    /// Copies stand only in this area of the ground, and only so many metres inside its edge, from and to; below 0 is outside of it.
    /// </summary>
    public string? On { get; init; }
    public float[] Inside { get; init; } = [0, float.MaxValue];
    /// <summary>The least distance between two copies of this entry.</summary>
    public float Apart { get; init; } = 1;
    /// <summary>From 0 to 1: the higher, the more the copies stand in groups.</summary>
    public float Groups { get; init; }
    public float[] Scale { get; init; } = [0.8f, 1.25f];
    public int Seed { get; init; } = 1;

    /// <summary>The radius around each copy that must be free of bare areas, and that later entries leave free.</summary>
    public float Room { get; init; }
    /// <summary>The radius around each copy into which nobody can walk, and which stops bodies and shots.</summary>
    public float Solid { get; init; }
    /// <summary>The model that shows in place of a copy while the copy would hide the hero.</summary>
    public string? Leaves { get; init; }
    /// <summary>Components that each copy gets.</summary>
    public JsonArray? Components { get; init; }

    /// <summary>How much room a copy takes in a walker's way, in metres.</summary>
    internal float Width => Components?.FirstOrDefault(component => (string?)component!["type"] == "Obstacle")?["size"] is JsonArray size
        ? size.Max(side => (float)side!) : 2 * Solid;
}
