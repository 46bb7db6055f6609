using System;
using System.Collections.Generic;

namespace Nerrin.World.Models;

/// <summary>The land of a scene: flat where people walk, hills around it, paths and waters painted on.</summary>
public sealed record Ground
{
    /// <summary>Metres over which the hills reach their height.</summary>
    const float Foothills = 9;

    /// <summary>Width and depth in metres, and the length of a cell. Nothing narrower than a cell can be painted.</summary>
    public float[] Size { get; init; } = [60, 60, 1.5f];
    /// <summary>Half width and half depth of the flat part.</summary>
    public float[] Flat { get; init; } = [22, 22];
    public float Hills { get; init; }
    /// <summary>Two colours that take turns, about every <see cref="Mottle"/> metres.</summary>
    public string Color { get; init; } = "grass";
    public string Other { get; init; } = "grass light";
    public float Mottle { get; init; } = 6;
    /// <summary>By name. A later one covers those before it.</summary>
    public Dictionary<string, Area> Areas { get; init; } = [];

    public float HeightAt(float x, float z)
    {
        var beyond = MathF.Max(MathF.Abs(x) - Flat[0], MathF.Abs(z) - Flat[1]);
        var height = Noise.Smooth(beyond / Foothills) * Hills * (0.35f + 1.1f * Noise.At(x * 0.11f + 7, z * 0.11f));
        foreach (var area in Areas.Values)
            if (area.Sunk is [> 0 and var depth, var slope]) height -= depth * Noise.Smooth(area.Inside(x, z) / slope);
        return height;
    }
}
