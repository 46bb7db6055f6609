using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>
/// Turns a ground into facets, each with a single colour and brightness. A facet at the edge of an area is divided until the edge runs straight
/// through the pieces, folded where a slope begins or ends, and cut where the colour changes.
/// </summary>
sealed class GroundMesh(Ground ground, Func<string, Vector3> paint)
{
    const int TileCells = 12;
    /// <summary>How far corners stray from the grid, as a share of a cell, and how much the facets differ in brightness, so that no pattern is visible.</summary>
    const float Stray = 0.7f, Vary = 0.02f;
    /// <summary>A corner counts as being on a cut if it is no farther from it than this, in metres.</summary>
    const float Hair = 0.001f;
    /// <summary>A facet isn't divided any further after this many halvings, or once its sides are this short, in metres.</summary>
    const float MostHalvings = 5, ShortestSide = 0.5f;

    /// <param name="Inside">For each area, how far inside its edge the corner lies.</param>
    /// <param name="Halvings">How many times a side was halved to get to it.</param>
    sealed record Corner(Vector3 At, float[] Inside, int Halvings = 0);

    /// <summary>A colour of an area, which begins this many metres inside the edge.</summary>
    sealed record Band(int Area, float From, Vector3 Color);

    /// <summary>What all pieces of a cut facet have in common.</summary>
    sealed record Facet(Solid Solid, Corner Middle, Vector3 Tilt, float Brightness);

    readonly Area[] areas = [.. ground.Areas.Values];
    readonly Band[] bands = [.. ground.Areas.Values.SelectMany((area, i) => area.Bands.Select(band => new Band(i, band.Value, paint(band.Key))))];
    readonly (int Area, float At)[] folds = [.. ground.Areas.Values.SelectMany((area, i) => area.Heights.Select(step => (i, step[0])))];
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
            for (var k = 0; k <= depth; k++) corners[i, k] = GridCorner(firstColumn + i, firstRow + k);

        var solid = new Solid();
        for (var i = 0; i < width; i++)
            for (var k = 0; k < depth; k++)
            {
                Corner a = corners[i, k], b = corners[i, k + 1], c = corners[i + 1, k + 1], d = corners[i + 1, k];
                var rising = Span(a, c) < Span(b, d);
                AddFacet(solid, a, b, rising ? c : d);
                AddFacet(solid, rising ? a : b, c, d);
            }
        return solid;
    }

    Corner GridCorner(int column, int row)
    {
        var x = (column + (Noise.Hash(column, row) - 0.5f) * Stray) * ground.Size[2] - ground.Size[0] / 2;
        var z = (row + (Noise.Hash(column, -1 - row) - 0.5f) * Stray) * ground.Size[2] - ground.Size[1] / 2;
        return CornerAt(new Vector3(x, ground.ReliefAt(x, z), z));
    }

    Corner CornerAt(Vector3 at) => new(at, Array.ConvertAll(areas, area => area.Inside(at.X, at.Z)));

    void AddFacet(Solid solid, Corner a, Corner b, Corner c)
    {
        var middle = Between(Between(a, b, 0.5f), c, 1f / 3);
        var tilt = new Vector3(Chance(1), 0, Chance(2)) * ground.Crumple;
        Divide(new Facet(solid, middle, tilt, 1 + Vary * Chance(3)), a, b, c);

        float Chance(int draw) => 2 * Noise.Hash((int)(middle.At.X * 50) + draw * 9973, (int)(middle.At.Z * 50)) - 1;
    }

    /// <summary>Halves the longest side that needs it. That depends only on the side itself, so the neighbouring facet halves it too, and no gap opens.</summary>
    void Divide(Facet facet, Corner a, Corner b, Corner c)
    {
        (Corner From, Corner To, Corner Opposite)[] sides = [(a, b, c), (b, c, a), (c, a, b)];
        foreach (var (from, to, opposite) in sides.OrderByDescending(side => Span(side.From, side.To)))
        {
            if (Halfway(from, to) is not { } half) continue;
            Divide(facet, from, half, opposite);
            Divide(facet, half, to, opposite);
            return;
        }
        Fold(facet, [a, b, c]);
    }

    /// <summary>The middle of a side, if the edge of an area bends along it by more than it may.</summary>
    Corner? Halfway(Corner a, Corner b)
    {
        var span = Span(a, b);
        var halvings = Math.Max(a.Halvings, b.Halvings) + 1;
        if (halvings > MostHalvings || span < ShortestSide) return null;
        foreach (var (area, from, _) in bands)
        {
            var near = MathF.Abs((a.Inside[area] + b.Inside[area]) / 2 - from) < span * 0.6f;
            if (near && areas[area].Soft == 0 && (Bends(area, 0.5f) || Bends(area, 0.25f) || Bends(area, 0.75f)))
                return CornerAt((a.At + b.At) / 2) with { Halvings = halvings };
        }
        return null;

        bool Bends(int area, float part)
        {
            var at = Vector3.Lerp(a.At, b.At, part);
            return MathF.Abs(areas[area].Inside(at.X, at.Z) - float.Lerp(a.Inside[area], b.Inside[area], part)) > areas[area].Angular;
        }
    }

    /// <summary>Cuts the piece at the folds of each area. Between two folds a slope is even, so each piece stays flat when its height is applied.</summary>
    void Fold(Facet facet, List<Corner> polygon)
    {
        foreach (var (area, at) in folds)
        {
            if (!polygon.Exists(corner => corner.Inside[area] > at + Hair) || !polygon.Exists(corner => corner.Inside[area] < at - Hair)) continue;
            Fold(facet, Cut(polygon, corner => corner.Inside[area] - at));
            Fold(facet, Cut(polygon, corner => at - corner.Inside[area]));
            return;
        }
        Paint(facet, polygon.ConvertAll(Lifted));
    }

    Corner Lifted(Corner corner) =>
        corner with { At = corner.At + Vector3.UnitY * areas.Select((area, i) => area.Height(corner.Inside[i])).Sum() };

    /// <summary>Colours the piece. Each colour with a sharp edge takes its part, the topmost first, and the rest is plain ground.</summary>
    void Paint(Facet facet, List<Corner> rest)
    {
        var across = Vector3.Zero;
        for (var i = 2; i < rest.Count; i++) across += Vector3.Cross(rest[i - 1].At - rest[0].At, rest[i].At - rest[0].At);
        if (across.Y <= 0) return;

        for (var band = bands.Length - 1; band >= 0; band--)
        {
            var (area, from, _) = bands[band];
            if (areas[area].Soft > 0 || rest.TrueForAll(corner => corner.Inside[area] < from + Hair)) continue;
            AddPolygon(Cut(rest, corner => corner.Inside[area] - from), band, areas[area].Grain);
            if (rest.TrueForAll(corner => corner.Inside[area] > from - Hair)) return;
            rest = Cut(rest, corner => from - corner.Inside[area]);
        }
        AddPolygon(rest, band: -1, grain: 1);

        void AddPolygon(List<Corner> polygon, int band, float grain)
        {
            var normal = Vector3.Normalize(Vector3.Normalize(across) + facet.Tilt * grain);
            var shown = new Vector4(ColorAt(facet.Middle, band) * float.Lerp(1, facet.Brightness, grain), 1);
            for (var i = 2; i < polygon.Count; i++)
                foreach (var corner in (ReadOnlySpan<Corner>)[polygon[0], polygon[i - 1], polygon[i]]) facet.Solid.AddCorner(corner.At, normal, shown);
        }
    }

    /// <summary>The colour at a corner: one with a sharp edge, or the plain ground, mixed with the gradual colours above it.</summary>
    Vector3 ColorAt(Corner corner, int band)
    {
        var mottle = Noise.Smooth(Noise.At(corner.At.X / ground.Mottle, corner.At.Z / ground.Mottle) * 1.4f - 0.2f);
        var shown = band < 0 ? Vector3.Lerp(color, other, mottle) : bands[band].Color * (0.97f + 0.06f * mottle);
        foreach (var (area, from, over) in bands.AsSpan(band + 1))
            if (areas[area].Soft > 0) shown = Vector3.Lerp(shown, over, Noise.Smooth((corner.Inside[area] - from) / areas[area].Soft));
        return shown;
    }

    /// <summary>The part of a polygon in which a value is above 0.</summary>
    static List<Corner> Cut(List<Corner> polygon, Func<Corner, float> value)
    {
        var kept = new List<Corner>();
        for (var i = 0; i < polygon.Count; i++)
        {
            var (a, b) = (polygon[i], polygon[(i + 1) % polygon.Count]);
            if (value(a) > 0) kept.Add(a);
            if (value(a) > 0 != value(b) > 0) kept.Add(Between(a, b, value(a) / (value(a) - value(b))));
        }
        return kept;
    }

    static Corner Between(Corner a, Corner b, float part) =>
        new(Vector3.Lerp(a.At, b.At, part), [.. a.Inside.Zip(b.Inside, (p, q) => float.Lerp(p, q, part))]);

    /// <summary>The distance between two corners as seen from above.</summary>
    static float Span(Corner a, Corner b) => float.Hypot(a.At.X - b.At.X, a.At.Z - b.At.Z);
}
