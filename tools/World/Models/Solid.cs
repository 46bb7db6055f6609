using System;
using System.Collections.Generic;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>Triangles of one part, each with its own flat normal and color.</summary>
public sealed class Solid
{
    public readonly List<Vector3> Positions = [], Normals = [];
    public readonly List<Vector4> Colors = [];
    public readonly List<(Vector4 Bones, Vector4 Weights)> Skin = [];

    /// <summary>Adds closed forms; each triangle is turned so that it faces away from the inside.</summary>
    public void Add(Shape shape, Recipe recipe, Skeleton? skeleton, string place)
    {
        var triangles = Forms.Of(shape);
        var (low, high) = Height(triangles);
        var bottom = Paint(shape.Color, recipe, place);
        var top = shape.Top == null ? bottom : Paint(shape.Top, recipe, place);
        var dice = new Random(HashCode(place) + triangles.Count);
        // The two triangles of a box's side share one color, or a seam would run across it.
        var side = shape.Box != null ? 2 : 1;
        Vector4 color = default;
        for (var i = 0; i < triangles.Count; i++)
        {
            var t = triangles[i];
            var normal = Vector3.Normalize(Vector3.Cross(t.B - t.A, t.C - t.A));
            if (i % side == 0)
            {
                var up = high > low ? (Middle(i, side) - low) / (high - low) : 1;
                var light = (shape.Foot + (1 - shape.Foot) * MathF.Min(1, up * 1.5f)) * (1 + shape.Vary * (2 * dice.NextSingle() - 1));
                color = Vector4.Clamp(new Vector4(Vector3.Lerp(bottom, top, up) * light, 1), Vector4.Zero, Vector4.One);
            }
            foreach (var corner in (ReadOnlySpan<Vector3>)[t.A, t.B, t.C])
            {
                Positions.Add(corner);
                Normals.Add(shape.Flat ? Vector3.UnitY : normal);
                Colors.Add(color);
                if (skeleton != null) Skin.Add(skeleton.Weigh(corner, shape.Bones, place));
            }
        }

        float Middle(int first, int count)
        {
            var sum = 0f;
            for (var k = first; k < first + count; k++) sum += triangles[k].A.Y + triangles[k].B.Y + triangles[k].C.Y;
            return sum / (3 * count);
        }
    }

    /// <summary>A single face that looks up.</summary>
    internal void AddFace(Vector3 a, Vector3 b, Vector3 c, Vector3 color)
    {
        var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        if (normal.Y < 0) { (b, c) = (c, b); normal = -normal; }
        foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c])
        {
            Positions.Add(corner);
            Normals.Add(normal);
            Colors.Add(new Vector4(Vector3.Clamp(color, Vector3.Zero, Vector3.One), 1));
        }
    }

    static (float, float) Height(List<(Vector3 A, Vector3 B, Vector3 C)> triangles)
    {
        float low = float.MaxValue, high = float.MinValue;
        foreach (var (a, b, c) in triangles)
        {
            low = MathF.Min(low, MathF.Min(a.Y, MathF.Min(b.Y, c.Y)));
            high = MathF.Max(high, MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
        }
        return (low, high);
    }

    internal static Vector3 Paint(string name, Recipe recipe, string place)
    {
        var hex = recipe.Palette.GetValueOrDefault(name, name);
        if (hex.Length != 6 || !int.TryParse(hex, System.Globalization.NumberStyles.HexNumber, null, out var n))
            throw new System.IO.InvalidDataException($"{place}: '{name}' is neither in the palette nor rrggbb");
        return new Vector3(n >> 16 & 255, n >> 8 & 255, n & 255) / 255f;
    }

    // string.GetHashCode differs from run to run; the same recipe must give the same bytes.
    static int HashCode(string text)
    {
        var hash = 17;
        foreach (var c in text) hash = unchecked(hash * 31 + c);
        return hash & 0xFFFFFF;
    }
}
