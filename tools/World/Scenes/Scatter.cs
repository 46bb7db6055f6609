using System.Linq;
using System.Text.Json.Nodes;

namespace Nerrin.World.Scenes;

/// <summary>An entry of "scatter" in a scene's object: copies of models on the scene's ground, set by hand or strewn, always in the same places.</summary>
public sealed record Scatter
{
    /// <summary>Model recipes or templates to choose from.</summary>
    public string[] Of { get; init; } = [];
    /// <summary>Those set by hand, which take the models in turn: x, z and, where wanted, the turn and the scale.</summary>
    public float[][] At { get; init; } = [];

    /// <summary>A square of them around the middle, each facing outwards: half its side, and how far they stand apart.</summary>
    public float[]? Border { get; init; }

    /// <summary>How many are strewn, if there is room.</summary>
    public int Count { get; init; }
    /// <summary>Least x, least z, most x, most z.</summary>
    public float[] Within { get; init; } = [-20, -20, 20, 20];
    public float[][] Outside { get; init; } = [];
    /// <summary>Only in this area of the ground, and only between so many metres inside its edge; below 0 is beside it.</summary>
    public string? On { get; init; }
    public float[] Inside { get; init; } = [0, float.MaxValue];
    /// <summary>Least distance to the others of this entry.</summary>
    public float Apart { get; init; } = 1;
    /// <summary>From 0 to 1: the higher, the more they huddle in groups.</summary>
    public float Groups { get; init; }
    public float[] Scale { get; init; } = [0.8f, 1.25f];
    public int Seed { get; init; } = 1;

    /// <summary>The radius around each copy that must be free of bare areas, and that later entries leave free.</summary>
    public float Room { get; init; }
    /// <summary>The radius that nobody walks into, and that stops bodies and shots.</summary>
    public float Solid { get; init; }
    /// <summary>A copy vanishes while it hides the hero, and this model shows in its place.</summary>
    public string? Leaves { get; init; }
    /// <summary>Components that each copy gets.</summary>
    public JsonArray? Components { get; init; }

    /// <summary>How much room a copy takes in a walker's way, in metres.</summary>
    internal float Width => Components?.FirstOrDefault(component => (string?)component!["type"] == "Obstacle")?["size"] is JsonArray size
        ? size.Max(side => (float)side!) : 2 * Solid;
}
