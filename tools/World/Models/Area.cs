using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>A part of the ground with its own colours and heights: a path, a pond, a hill, the floor of a wood.</summary>
public sealed record Area
{
    const int StepsPerBend = 6;
    const float Far = 50;

    /// <summary>Lines, each as a curve through points: half its width, then x, z, x, z …</summary>
    public float[][] Lines { get; init; } = [];
    /// <summary>How much narrower a line is at its end, as a share of its width.</summary>
    public float Taper { get; init; }
    /// <summary>Round patches: x, z, radius.</summary>
    public float[][] Patches { get; init; } = [];
    /// <summary>Random spots all over the ground: their size in metres, and the share of the ground that they cover.</summary>
    public float[]? Blots { get; init; }
    /// <summary>The name of an earlier area whose shape this one copies. Its own ragged edge stays within that shape.</summary>
    public string? In { get; init; }
    /// <summary>Whether the area is everything except its lines and patches.</summary>
    public bool Inverse { get; init; }
    /// <summary>How ragged the edge is: how many metres it strays from its line, and over what distance that changes, in metres.</summary>
    public float[] Fray { get; init; } = [0.25f, 1.6f];
    /// <summary>How many metres of a bend the edge may cut off: little for a road, a lot for a cliff.</summary>
    public float Angular { get; init; } = 0.05f;

    /// <summary>The colours from the edge inwards, each with the distance from the edge at which it begins, in metres.</summary>
    public Dictionary<string, float> Bands { get; init; } = [];
    /// <summary>If above 0, the area has no sharp edge: its colours fade in over this many metres.</summary>
    public float Soft { get; init; }
    /// <summary>How clearly individual facets can be seen in its colours; 1 is the same as on the ground around it.</summary>
    public float Grain { get; init; } = 1;
    /// <summary>
    /// The area's cross-section from the edge inwards: the distance from the edge and the height there, in metres. The first height is 0.
    /// </summary>
    public float[][] Heights { get; init; } = [];
    /// <summary>How uneven the heights are, as a share of them.</summary>
    public float Rough { get; init; }
    /// <summary>Whether nothing is scattered here, except by entries that name this area.</summary>
    public bool Bare { get; init; }
    /// <summary>
    /// Whether nobody can walk into the area. For walkers its lines have straight ends, so two lines that nearly meet leave a path between them, as across a bridge.
    /// </summary>
    public bool Solid { get; init; }

    internal Area? Outer { get; init; }

    internal (float HalfWidth, Vector2[] Points)[] Courses => field ??= [.. Lines.Select(line => (line[0], Course(line)))];

    /// <summary>How many metres inside the edge a point is; negative outside.</summary>
    public float Inside(float x, float z)
    {
        var stray = Fray[0] * (2 * Noise.At(x / Fray[1] + 11, z / Fray[1]) - 1);
        if (Outer != null) return Outer.Inside(x, z) - MathF.Max(stray, 0);

        var at = new Vector2(x, z);
        var inside = -Far;
        foreach (var patch in Patches) inside = MathF.Max(inside, patch[2] - Vector2.Distance(at, new Vector2(patch[0], patch[1])));
        foreach (var (halfWidth, points) in Courses) inside = MathF.Max(inside, InsideLine(at, halfWidth, points));
        if (Blots is [var size, var share])
            inside = MathF.Max(inside, (share - Noise.At((x + z * 0.6f) / size + 31 * share, (z - x * 0.6f) / size)) * size);
        return Inverse ? -(inside + stray) : inside + stray;
    }

    /// <summary>How much the area raises the ground at this many metres inside its edge.</summary>
    public float Height(float inside)
    {
        if (Heights.Length == 0 || inside <= Heights[0][0]) return 0;
        for (var i = 1; i < Heights.Length; i++)
        {
            var (before, after) = (Heights[i - 1], Heights[i]);
            if (inside < after[0]) return float.Lerp(before[1], after[1], (inside - before[0]) / (after[0] - before[0]));
        }
        return Heights[^1][1];
    }

    static Vector2[] Course(float[] line)
    {
        var given = line.Skip(1).Chunk(2).Select(xz => new Vector3(xz[0], xz[1], 0)).ToArray();
        return [.. Enumerable.Range(0, (given.Length - 1) * StepsPerBend + 1).Select(step =>
        {
            var (i, part) = Math.DivRem(step, StepsPerBend);
            return Curves.CatmullRom(Given(i - 1), Given(i), Given(i + 1), Given(i + 2), (float)part / StepsPerBend).AsVector4().AsVector2();
        })];

        Vector3 Given(int i) => given[Math.Clamp(i, 0, given.Length - 1)];
    }

    float InsideLine(Vector2 at, float halfWidth, Vector2[] points)
    {
        // The points are close together, so the nearest piece of the line begins or ends at the nearest point.
        var (nearest, least) = (0, float.MaxValue);
        for (var i = 0; i < points.Length; i++)
        {
            float dx = points[i].X - at.X, dz = points[i].Y - at.Y, squared = dx * dx + dz * dz;
            if (squared < least) (nearest, least) = (i, squared);
        }
        return MathF.Max(InsideStretch(Math.Max(nearest - 1, 0)), InsideStretch(Math.Min(nearest, points.Length - 2)));

        float InsideStretch(int first)
        {
            var (start, along) = (points[first], points[first + 1] - points[first]);
            var part = Math.Clamp(Vector2.Dot(at - start, along) / along.LengthSquared(), 0, 1);
            return halfWidth * (1 - Taper * (first + part) / (points.Length - 1)) - Vector2.Distance(at, start + along * part);
        }
    }
}
