using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>Turns a ground into triangles. These are cut along the edges of the areas, so a path has a clean, curved border.</summary>
sealed class GroundMesh(Ground ground, Func<string, Vector3> paint)
{
    const int TileCells = 20;
    /// <summary>Over so many metres the slope of a bank is measured.</summary>
    const float Step = 0.3f;
    /// <summary>Corners leave the grid by this part of a cell and differ in brightness by this much, so that no pattern shows.</summary>
    const float Stray = 0.4f, Vary = 0.045f;

    /// <param name="Inside">For each area, how far inside its edge the corner lies.</param>
    sealed record Corner(Vector3 At, Vector3 Normal, float[] Inside);

    /// <summary>What is painted from so many metres inside an area on.</summary>
    sealed record Band(int Area, float From, Vector3 Color);

    readonly Area[] areas = [.. ground.Areas.Values];
    readonly Band[] bands = [.. ground.Areas.Values.SelectMany((area, i) => area.Bands.Select(band => new Band(i, band.Value, paint(band.Key))))];
    readonly Vector3 color = paint(ground.Color), other = paint(ground.Other);
    readonly int columns = (int)(ground.Size[0] / ground.Size[2]), rows = (int)(ground.Size[1] / ground.Size[2]);

    /// <summary>The land in tiles, so that what the camera doesn't see isn't drawn.</summary>
    public IEnumerable<(string Name, Solid Solid)> Tiles() =>
        from column in Starts(columns).AsParallel().AsOrdered()
        from row in Starts(rows)
        select ($"ground {column / TileCells} {row / TileCells}", Tile(column, row));

    static IEnumerable<int> Starts(int cells) => Enumerable.Range(0, cells).Where(cell => cell % TileCells == 0);

    Solid Tile(int firstColumn, int firstRow)
    {
        var (width, depth) = (Math.Min(TileCells, columns - firstColumn), Math.Min(TileCells, rows - firstRow));
        var corners = new Corner[width + 1, depth + 1];
        for (var i = 0; i <= width; i++)
            for (var k = 0; k <= depth; k++) corners[i, k] = CornerAt(firstColumn + i, firstRow + k);

        var solid = new Solid();
        for (var i = 0; i < width; i++)
            for (var k = 0; k < depth; k++)
            {
                Corner a = corners[i, k], b = corners[i, k + 1], c = corners[i + 1, k + 1], d = corners[i + 1, k];
                // The diagonal alternates, or the whole field would show a grain.
                var rising = (i + k) % 2 == 0;
                AddTriangle(solid, rising ? [a, b, c] : [a, b, d]);
                AddTriangle(solid, rising ? [a, c, d] : [b, c, d]);
            }
        return solid;
    }

    Corner CornerAt(int column, int row)
    {
        var x = (column + (Noise.At(column * 3.1f, row * 7.7f) - 0.5f) * Stray) * ground.Size[2] - ground.Size[0] / 2;
        var z = (row + (Noise.At(column * 5.3f + 40, row * 2.9f) - 0.5f) * Stray) * ground.Size[2] - ground.Size[1] / 2;
        var height = ground.HeightAt(x, z);
        var normal = height >= 0 ? Vector3.UnitY : new Vector3(height - ground.HeightAt(x + Step, z), Step, height - ground.HeightAt(x, z + Step));
        return new Corner(new Vector3(x, height, z), Vector3.Normalize(normal), [.. areas.Select(area => area.Inside(x, z))]);
    }

    /// <summary>Each sharp band, the topmost first, takes its share of the triangle; what is left is plain ground.</summary>
    void AddTriangle(Solid solid, List<Corner> rest)
    {
        // Hills show their facets. Banks don't: these would look like the teeth of a saw.
        var facet = Vector3.Normalize(Vector3.Cross(rest[1].At - rest[0].At, rest[2].At - rest[0].At));
        if (rest.Exists(corner => corner.At.Y > 0)) rest = rest.ConvertAll(corner => corner with { Normal = facet });
        for (var band = bands.Length - 1; band >= 0; band--)
        {
            var (area, from, _) = bands[band];
            if (areas[area].Soft > 0 || rest.TrueForAll(corner => corner.Inside[area] <= from)) continue;
            AddPolygon(Cut(rest, corner => corner.Inside[area] - from), band);
            rest = Cut(rest, corner => from - corner.Inside[area]);
        }
        AddPolygon(rest, band: -1);

        void AddPolygon(List<Corner> polygon, int band)
        {
            for (var i = 2; i < polygon.Count; i++)
                foreach (var corner in (ReadOnlySpan<Corner>)[polygon[0], polygon[i - 1], polygon[i]])
                    solid.AddCorner(corner.At, corner.Normal, new Vector4(ColorAt(corner, band), 1));
        }
    }

    /// <summary>The colour of a sharp band, or of the plain ground, under the soft ones that lie over it.</summary>
    Vector3 ColorAt(Corner corner, int band)
    {
        var mottle = Noise.Smooth(Noise.At(corner.At.X / ground.Mottle, corner.At.Z / ground.Mottle) * 1.4f - 0.2f);
        var shown = band < 0 ? Vector3.Lerp(color, other, mottle) : bands[band].Color * (0.95f + 0.1f * mottle);
        foreach (var (area, from, over) in bands.AsSpan(band + 1))
            if (areas[area].Soft > 0) shown = Vector3.Lerp(shown, over, Noise.Smooth((corner.Inside[area] - from) / areas[area].Soft));
        return shown * (1 + Vary * (2 * Noise.At(corner.At.X * 1.7f, corner.At.Z * 1.7f) - 1));
    }

    /// <summary>The part of a polygon where a value is above 0.</summary>
    static List<Corner> Cut(List<Corner> polygon, Func<Corner, float> value)
    {
        var kept = new List<Corner>();
        for (var i = 0; i < polygon.Count; i++)
        {
            var (a, b) = (polygon[i], polygon[(i + 1) % polygon.Count]);
            if (value(a) > 0) kept.Add(a);
            if (value(a) > 0 == value(b) > 0) continue;
            var t = value(a) / (value(a) - value(b));
            var normal = Vector3.Normalize(Vector3.Lerp(a.Normal, b.Normal, t));
            kept.Add(new Corner(Vector3.Lerp(a.At, b.At, t), normal, [.. a.Inside.Zip(b.Inside, (p, q) => float.Lerp(p, q, t))]));
        }
        return kept;
    }
}
