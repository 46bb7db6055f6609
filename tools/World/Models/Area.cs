using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>A part of the ground with colours and heights of its own: a path, a pond, a hill, the floor of a wood.</summary>
public sealed record Area
{
    const int StepsPerBend = 6;
    const float Far = 50;

    /// <summary>Curves through points: half the width, then x, z, x, z …</summary>
    public float[][] Lines { get; init; } = [];
    /// <summary>The share of its width that a line has lost at its end.</summary>
    public float Taper { get; init; }
    /// <summary>Round places: x, z, radius.</summary>
    public float[][] Patches { get; init; } = [];
    /// <summary>Blots all over the ground: their size in metres, and the share of the ground they cover.</summary>
    public float[]? Blots { get; init; }
    /// <summary>Takes the shape of this earlier area; its own fray only eats into that.</summary>
    public string? In { get; init; }
    /// <summary>The area is everything but its lines and patches.</summary>
    public bool Inverse { get; init; }
    /// <summary>How far the edge strays, and within how many metres it does so.</summary>
    public float[] Fray { get; init; } = [0.25f, 1.6f];
    /// <summary>By how many metres the edge may cut a bend short: little for a road, much for a cliff.</summary>
    public float Angular { get; init; } = 0.05f;

    /// <summary>Colours from the outside in: each begins so many metres inside the edge.</summary>
    public Dictionary<string, float> Bands { get; init; } = [];
    /// <summary>Above 0 the area has no sharp edge: its colours fade in, facet by facet, over so many metres.</summary>
    public float Soft { get; init; }
    /// <summary>How plainly the facets show in its bands; 1 is as on plain ground.</summary>
    public float Grain { get; init; } = 1;
    /// <summary>Its cross-section from the outside in: metres inside the edge, and the height there. The first height is 0.</summary>
    public float[][] Heights { get; init; } = [];
    /// <summary>How far crags stray from that, as a part of the height.</summary>
    public float Rough { get; init; }
    /// <summary>Nothing is scattered here, unless it asks for this area.</summary>
    public bool Bare { get; init; }
    /// <summary>Nobody walks into it. For walkers a line ends square, so a way leads between two that nearly meet, as over a bridge.</summary>
    public bool Solid { get; init; }

    internal Area? Outer { get; init; }

    internal (float HalfWidth, Vector2[] Points)[] Courses => field ??= [.. Lines.Select(line => (line[0], Course(line)))];

    /// <summary>How many metres a place lies inside the edge; below 0 it is outside.</summary>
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

    /// <summary>What it adds to the ground's height so many metres inside its edge.</summary>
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
        // The points lie close together, so the nearest stretch begins or ends at the nearest of them.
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
