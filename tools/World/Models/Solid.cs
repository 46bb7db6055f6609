using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>The triangles of one part of a model. Each has a flat normal, and a colour at each corner.</summary>
public sealed class Solid
{
    public readonly List<Vector3> Positions = [], Normals = [];
    public readonly List<Vector4> Colors = [];
    public readonly List<(Vector4 Bones, Vector4 Weights)> Skin = [];
    /// <summary>The numbers of the triangles' corners, three for each. Triangles in one plane share their corners.</summary>
    public readonly List<int> Indices = [];

    readonly Dictionary<Corner, int> known = [];

    readonly record struct Corner(Vector3 At, Vector3 Normal, Vector4 Color, (Vector4, Vector4)? Skin);

    /// <param name="place">Where the shape is in its file, for error messages.</param>
    public void Add(Shape shape, Recipe recipe, Skeleton? skeleton, string place)
    {
        var bottom = recipe.Paint(shape.Color, place);
        var top = recipe.Paint(shape.Top ?? shape.Color, place);
        var triangles = Forms.Of(shape, place);
        var heights = triangles.SelectMany(t => (float[])[t.A.Y, t.B.Y, t.C.Y]).ToList();
        var (low, high) = (heights.Min(), heights.Max());
        var dice = new Random(Seed(place) + triangles.Count);
        var (light, before) = (1f, Vector3.Zero);
        foreach (var (a, b, c) in triangles)
        {
            var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
            // The triangles of one flat side have the same brightness, or there would be a visible seam.
            if (Vector3.Dot(normal, before) < 0.999f) light = 1 + shape.Vary * (2 * dice.NextSingle() - 1);
            before = normal;
            foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c])
            {
                var color = shape.Disc == null ? new Vector4(ColorAt(corner.Y) * light, 1) : new Vector4(bottom, corner == a ? shape.Opacity : 0);
                AddCorner(corner, shape.Flat ? Vector3.UnitY : normal, color, skeleton?.Weigh(corner, shape.Bones, place));
            }
        }

        Vector3 ColorAt(float height)
        {
            var up = high > low ? (height - low) / (high - low) : 1;
            return Vector3.Lerp(bottom, top, up) * (shape.Glow ? 1 : float.Lerp(shape.Foot, 1, MathF.Min(1, up * 1.5f)));
        }
    }

    internal void AddCorner(Vector3 at, Vector3 normal, Vector4 color, (Vector4, Vector4)? skin = null)
    {
        var corner = new Corner(at, Vector3.Round(normal * 100), color, skin);
        var isNew = known.TryAdd(corner, Positions.Count);
        Indices.Add(known[corner]);
        if (!isNew) return;
        if (skin != null) Skin.Add(skin.Value);
        Positions.Add(at);
        Normals.Add(normal);
        Colors.Add(Vector4.Clamp(color, Vector4.Zero, Vector4.One));
    }

    // The same recipe must always give the same bytes, and string.GetHashCode differs from run to run.
    static int Seed(string text) => text.Aggregate(17, (hash, c) => unchecked(hash * 31 + c)) & 0xFFFFFF;
}
