using System;
using System.Collections.Generic;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>A field of grass: flat where people walk, hills around it, paths and bare patches painted on.</summary>
public sealed record Ground
{
    /// <summary>Width and depth in metres, and the length of a cell.</summary>
    public float[] Size { get; init; } = [60, 60, 1.5f];
    /// <summary>Half width and half depth of the flat part.</summary>
    public float[] Flat { get; init; } = [22, 22];
    public float Hills { get; init; } = 4;
    public string Color { get; init; } = "grass";
    public string Other { get; init; } = "grass light";
    public string Path { get; init; } = "path";
    /// <summary>Each path: width, then x, z, x, z …</summary>
    public float[][] Paths { get; init; } = [];
    /// <summary>Round bare places: x, z, radius.</summary>
    public float[][] Patches { get; init; } = [];
    /// <summary>Written like paths.</summary>
    public float[][] Rivers { get; init; } = [];
    public string Water { get; init; } = "water";

    public float HeightAt(float x, float z)
    {
        var beyond = MathF.Max(MathF.Abs(x) - Flat[0], MathF.Abs(z) - Flat[1]);
        if (beyond <= 0) return 0;
        var rise = MathF.Min(1, beyond / 9);
        return rise * rise * Hills * (0.35f + Noise(x * 0.11f + 7, z * 0.11f) * 1.1f);
    }

    /// <summary>How much of a path lies here: 1 in its middle, 0 beside it.</summary>
    public float PathAt(float x, float z)
    {
        var most = Along(Paths, x, z);
        foreach (var patch in Patches) most = MathF.Max(most, Edge(x, z, Vector2.Distance(new Vector2(x, z), new Vector2(patch[0], patch[1])), patch[2]));
        return most;
    }

    public float WaterAt(float x, float z) => Along(Rivers, x, z);

    static float Along(float[][] lines, float x, float z)
    {
        var most = 0f;
        var p = new Vector2(x, z);
        foreach (var line in lines)
            for (var i = 1; i + 3 < line.Length; i += 2)
            {
                Vector2 a = new(line[i], line[i + 1]), b = new(line[i + 2], line[i + 3]);
                var t = Math.Clamp(Vector2.Dot(p - a, b - a) / (b - a).LengthSquared(), 0, 1);
                most = MathF.Max(most, Edge(x, z, Vector2.Distance(p, a + (b - a) * t), line[0]));
            }
        return most;
    }

    static float Edge(float x, float z, float distance, float width) =>
        Math.Clamp((width * (0.8f + 0.5f * Noise(x * 0.7f, z * 0.7f)) - distance) * 2, 0, 1);

    /// <summary>Smooth noise in 0..1, the same everywhere.</summary>
    public static float Noise(float x, float y)
    {
        var (ix, iy) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (fx, fy) = (x - ix, y - iy);
        fx = fx * fx * (3 - 2 * fx); fy = fy * fy * (3 - 2 * fy);
        return (At(ix, iy) * (1 - fx) + At(ix + 1, iy) * fx) * (1 - fy) + (At(ix, iy + 1) * (1 - fx) + At(ix + 1, iy + 1) * fx) * fy;
        static float At(int a, int b)
        {
            var h = unchecked((uint)(a * 374761393 + b * 668265263));
            h = unchecked((h ^ h >> 13) * 1274126177);
            return ((h ^ h >> 16) & 0xFFFF) / 65535f;
        }
    }

    const int TileCells = 40;

    /// <summary>The land in tiles, so that what the camera doesn't see isn't drawn.</summary>
    internal IEnumerable<(string Name, Solid Solid)> Tiles(Func<string, Vector3> paint)
    {
        for (var i = 0; i * TileCells < Size[0] / Size[2]; i++)
            for (var k = 0; k * TileCells < Size[1] / Size[2]; k++)
            {
                var solid = new Solid();
                AddTo(solid, paint, i * TileCells, k * TileCells);
                yield return ($"ground {i} {k}", solid);
            }
    }

    void AddTo(Solid solid, Func<string, Vector3> paint, int firstX, int firstZ)
    {
        var (grass, other, path, water) = (paint(Color), paint(Other), paint(Path), paint(Water));
        var cell = Size[2];
        var (nx, nz) = ((int)(Size[0] / cell), (int)(Size[1] / cell));
        for (var i = firstX; i < Math.Min(nx, firstX + TileCells); i++)
            for (var k = firstZ; k < Math.Min(nz, firstZ + TileCells); k++)
            {
                Vector3 a = Corner(i, k), b = Corner(i, k + 1), c = Corner(i + 1, k + 1), d = Corner(i + 1, k);
                // The diagonal alternates, or the whole field would show a grain.
                if ((i + k) % 2 == 0) { Add(a, b, c); Add(a, c, d); } else { Add(a, b, d); Add(b, c, d); }
            }

        Vector3 Corner(int i, int k)
        {
            var (x, z) = (i * cell - Size[0] / 2, k * cell - Size[1] / 2);
            // Moved off the grid a little, so that edges of paths look drawn by hand.
            if (i > 0 && i < nx && k > 0 && k < nz) { x += (Noise(i * 3.1f, k * 7.7f) - 0.5f) * cell * 0.7f; z += (Noise(i * 5.3f + 40, k * 2.9f) - 0.5f) * cell * 0.7f; }
            return new Vector3(x, HeightAt(x, z), z);
        }

        void Add(Vector3 a, Vector3 b, Vector3 c)
        {
            var m = (a + b + c) / 3;
            var color = Vector3.Lerp(grass, other, Math.Clamp(Noise(m.X * 0.16f, m.Z * 0.16f) * 1.6f - 0.35f, 0, 1));
            color = Vector3.Lerp(color, path, PathAt(m.X, m.Z));
            color = Vector3.Lerp(color, water, WaterAt(m.X, m.Z));
            color *= 0.97f + 0.06f * Noise(m.X * 9, m.Z * 9);
            solid.AddFace(a, b, c, color);
        }
    }
}
