using System.Text.Json.Serialization;

namespace Nerrin.World.Models;

/// <summary>
/// One closed form of a recipe. Exactly one of loft, blob and box is set.
/// Numbers are metres: x right, y up, z forward.
/// </summary>
public sealed record Shape
{
    /// <summary>Rings along a path: x, y, z, half width, half depth. A ring of 0 closes to a point.</summary>
    public float[][]? Loft { get; init; }
    /// <summary>A faceted ball: x, y, z, and one or three radii.</summary>
    public float[]? Blob { get; init; }
    /// <summary>A block: x, y, z of its centre, then its size.</summary>
    public float[]? Box { get; init; }

    /// <summary>Corners of a loft's rings; 4 gives square beams.</summary>
    public int Sides { get; init; } = 7;
    /// <summary>0 an icosahedron, 1 and 2 rounder.</summary>
    public int Detail { get; init; } = 1;
    /// <summary>How far corners may stray, as a part of the size.</summary>
    public float Rough { get; init; }
    /// <summary>Turns the form about its own centre: degrees about x, y, z.</summary>
    public float[]? Turn { get; init; }
    /// <summary>Narrows a box towards its top: 1 keeps, 0 is a pyramid.</summary>
    public float Taper { get; init; } = 1;

    /// <summary>A name of the palette, or rrggbb.</summary>
    public string Color { get; init; } = "white";
    /// <summary>Color towards the top, when it differs.</summary>
    public string? Top { get; init; }
    /// <summary>How much single faces differ in brightness.</summary>
    public float Vary { get; init; } = 0.06f;
    /// <summary>Brightness at the foot of the form; gives it weight.</summary>
    public float Foot { get; init; } = 0.82f;

    /// <summary>Lit as if it lay flat: for blades and leaves, which would flicker dark and bright.</summary>
    public bool Flat { get; init; }

    /// <summary>Bones that move the form. Several share it softly by distance.</summary>
    public string[]? Bones { get; init; }
    /// <summary>Once more on the other side: x is mirrored, ".l" bones become ".r".</summary>
    public bool Mirror { get; init; }
    /// <summary>Further copies: x, y, z, turn about y, scale.</summary>
    public float[][]? Copies { get; init; }

    [JsonIgnore] public float[] Center => Blob ?? Box ?? Loft![0];
}
