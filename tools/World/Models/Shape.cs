using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>
/// One form of a model's recipe. Exactly one of loft, blob, box and disc is set.
/// Numbers are metres: x right, y up, z forward.
/// </summary>
public sealed record Shape
{
    /// <summary>Rings along a path: x, y, z, half width and, where it differs, half depth. A ring of 0 closes to a point.</summary>
    public float[][]? Loft { get; init; }
    /// <summary>A faceted ball: x, y, z, and one or three radii.</summary>
    public float[]? Blob { get; init; }
    /// <summary>A block: x, y, z of its centre, then its size.</summary>
    public float[]? Box { get; init; }
    /// <summary>A stain on the ground that fades towards its rim, such as the shade under a thing or the light around a fire: x, y, z, two radii.</summary>
    public float[]? Disc { get; init; }

    /// <summary>How many corners the rings of a loft have; 4 gives square beams.</summary>
    public int Sides { get; init; } = 7;
    /// <summary>How round a blob is: 0 is an icosahedron, 1 and 2 are rounder.</summary>
    public int Detail { get; init; } = 1;
    /// <summary>How far corners may stray from their positions, as a share of the form's size.</summary>
    public float Rough { get; init; }
    /// <summary>Turns the form about its own centre: degrees about x, y, z.</summary>
    public float[]? Turn { get; init; }
    /// <summary>How wide a box is at the top, as a share of its width at the bottom: 1 is a plain box, 0 a pyramid.</summary>
    public float Taper { get; init; } = 1;

    /// <summary>The colour: a name of the palette, or rrggbb.</summary>
    public string Color { get; init; } = "white";
    /// <summary>The colour at the top, if it is different.</summary>
    public string? Top { get; init; }
    /// <summary>How much individual faces differ in brightness.</summary>
    public float Vary { get; init; } = 0.06f;
    /// <summary>The brightness at the foot of the form. Making the foot darker gives the form weight.</summary>
    public float Foot { get; init; } = 0.82f;

    /// <summary>Whether the form is lit as if it were lying flat. For blades and leaves, which would otherwise be dark on one side.</summary>
    public bool Flat { get; init; }

    /// <summary>Whether the form glows by itself, so that neither light nor shadow changes it.</summary>
    public bool Glow { get; init; }
    /// <summary>How opaque a disc is at its centre.</summary>
    public float Opacity { get; init; } = 0.5f;

    /// <summary>The bones that move the form. If there are several, each moves the parts close to it.</summary>
    public string[]? Bones { get; init; }
    /// <summary>Whether the same form is added on the other side: x is mirrored, and bones ".l" become ".r".</summary>
    public bool Mirror { get; init; }
    /// <summary>Further copies of the form: x, y, z, the turn about y, the scale.</summary>
    public float[][]? Copies { get; init; }
    /// <summary>Rows of the form: how many, and x, y, z from one to the next. A second entry repeats the whole row.</summary>
    public float[][] Repeat { get; init; } = [];
    /// <summary>How many copies are placed in a circle around the model's vertical axis.</summary>
    public int Around { get; init; } = 1;

    internal Vector3 Center => new(Blob ?? Box ?? Disc ?? Loft![0]);

    internal Shape Mirrored() => this with
    {
        Loft = Loft?.Select(ring => Negated(ring, 0)!).ToArray(),
        Blob = Negated(Blob, 0),
        Box = Negated(Box, 0),
        Disc = Negated(Disc, 0),
        Turn = Negated(Negated(Turn, 1), 2),
        Copies = Copies?.Select(copy => Negated(Negated(copy, 0), 3)!).ToArray(),
        Repeat = [.. Repeat.Select(row => Negated(row, 1)!)],
        Bones = Bones?.Select(bone => bone.Replace(".l", ".r")).ToArray(),
    };

    static float[]? Negated(float[]? numbers, int which) => numbers?.Select((n, i) => i == which ? -n : n).ToArray();
}
