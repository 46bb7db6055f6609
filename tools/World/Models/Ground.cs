using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;

namespace Nerrin.World.Models;

/// <summary>The land of a scene: flat where people walk, with hills around that, and areas that are coloured, raised or lowered.</summary>
public sealed record Ground
{
    /// <summary>The distance over which the hills rise to their full height, in metres.</summary>
    const float Foothills = 9;
    /// <summary>The approximate distance between the crags of a rough area, in metres.</summary>
    const float CragSize = 3;

    /// <summary>Width and depth in metres, and the length of a facet.</summary>
    public float[] Size { get; init; } = [60, 60, 1.5f];
    /// <summary>Half width and half depth of the flat part.</summary>
    public float[] Flat { get; init; } = [22, 22];
    public float Hills { get; init; }
    /// <summary>Facets are lit as if they were tilted by up to this much, so that flat land doesn't look like one plain surface.</summary>
    public float Crumple { get; init; } = 0.06f;
    /// <summary>Two colours of the ground, which alternate about every <see cref="Mottle"/> metres.</summary>
    public string Color { get; init; } = "grass";
    public string Other { get; init; } = "grass light";
    public float Mottle { get; init; } = 6;
    /// <summary>The areas by name. Later areas cover the colours of earlier ones; all their heights are added up.</summary>
    public Dictionary<string, Area> Areas { get; init => field = Linked(value); } = [];

    public float HeightAt(float x, float z) =>
        ReliefAt(x, z) + Areas.Values.Where(area => area.Heights.Length > 0).Sum(area => area.Height(area.Inside(x, z)));

    /// <summary>The hills and crags, without the even slopes of the areas.</summary>
    internal float ReliefAt(float x, float z)
    {
        var beyond = MathF.Max(MathF.Abs(x) - Flat[0], MathF.Abs(z) - Flat[1]);
        var height = Noise.Smooth(beyond / Foothills) * Hills * (0.35f + 1.1f * Noise.At(x * 0.11f + 7, z * 0.11f));
        foreach (var area in Areas.Values.Where(area => area.Rough > 0))
            height += area.Rough * area.Height(area.Inside(x, z)) * (2 * Noise.At(x / CragSize, z / CragSize) - 1);
        return height;
    }

    static Dictionary<string, Area> Linked(Dictionary<string, Area> areas)
    {
        var linked = new Dictionary<string, Area>();
        foreach (var (name, area) in areas)
            linked[name] = area.In == null ? area : area with
            {
                Outer = linked.GetValueOrDefault(area.In) ?? throw new InvalidDataException($"the area '{area.In}' must come before '{name}'"),
            };
        return linked;
    }
}
