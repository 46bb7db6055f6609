using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>A part of the ground with colours of its own: a path, a pond, the floor of a wood.</summary>
public sealed record Area
{
    const int StepsPerBend = 6;
    const float Far = 50;

    /// <summary>Curves through points: half the width, then x, z, x, z …</summary>
    public float[][] Lines { get; init; } = [];
    /// <summary>Round places: x, z, radius.</summary>
    public float[][] Patches { get; init; } = [];
    /// <summary>Blots all over the ground: their size in metres, and the share of the ground they cover.</summary>
    public float[]? Blots { get; init; }
    /// <summary>The area is everything but its lines and patches.</summary>
    public bool Inverse { get; init; }
    /// <summary>How far the edge strays, and within how many metres it does so.</summary>
    public float[] Fray { get; init; } = [0.25f, 1.6f];

    /// <summary>Colours from the outside in: each begins so many metres inside the edge.</summary>
    public Dictionary<string, float> Bands { get; init; } = [];
    /// <summary>Above 0 the area has no sharp edge: its first colour fades in over so many metres.</summary>
    public float Soft { get; init; }
    /// <summary>How deep it lies, and how wide the slope down to there is.</summary>
    public float[] Sunk { get; init; } = [0, 1];
    /// <summary>Nothing is scattered here, unless it asks for this area.</summary>
    public bool Bare { get; init; }
    /// <summary>Nobody walks into its patches.</summary>
    public bool Solid { get; init; }

    (float HalfWidth, Vector2[] Points)[] Courses => field ??= [.. Lines.Select(line => (line[0], Course(line)))];

    /// <summary>How many metres a place lies inside the edge; below 0 it is outside.</summary>
    public float Inside(float x, float z)
    {
        var at = new Vector2(x, z);
        var inside = -Far;
        foreach (var patch in Patches) inside = MathF.Max(inside, patch[2] - Vector2.Distance(at, new Vector2(patch[0], patch[1])));
        foreach (var (halfWidth, points) in Courses) inside = MathF.Max(inside, halfWidth - Distance(at, points));
        if (Blots is [var size, var share])
            inside = MathF.Max(inside, (share - Noise.At((x + z * 0.6f) / size + 31 * share, (z - x * 0.6f) / size)) * size);
        inside += Fray[0] * (2 * Noise.At(x / Fray[1] + 11, z / Fray[1]) - 1);
        return Inverse ? -inside : inside;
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

    static float Distance(Vector2 at, Vector2[] points)
    {
        // The points lie close together, so the nearest stretch begins or ends at the nearest of them.
        var (nearest, least) = (0, float.MaxValue);
        for (var i = 0; i < points.Length; i++)
        {
            float dx = points[i].X - at.X, dz = points[i].Y - at.Y, squared = dx * dx + dz * dz;
            if (squared < least) (nearest, least) = (i, squared);
        }
        return MathF.Min(ToStretch(Math.Max(nearest - 1, 0)), ToStretch(Math.Min(nearest, points.Length - 2)));

        float ToStretch(int first)
        {
            var (start, along) = (points[first], points[first + 1] - points[first]);
            return Vector2.Distance(at, start + along * Math.Clamp(Vector2.Dot(at - start, along) / along.LengthSquared(), 0, 1));
        }
    }
}
