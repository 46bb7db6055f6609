/*
 * Builds the triangles of a single shape. Of picks a builder by the fields that the shape has set,
 * then passes the finished triangles through matrices: first the turn, then the copies, the rows
 * and the ring around the origin. The builders of lofts, blobs and boxes needn't mind the order of
 * a triangle's corners, because Outward corrects it from a point inside the solid; a disc has no
 * inside and fixes its order itself. Roughness comes from dice seeded by the shape's own numbers,
 * so the same shape gives the same triangles each time.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

using Triangle = (Vector3 A, Vector3 B, Vector3 C);

/// <summary>Turns shapes into triangles whose normals (by the left-hand cross product of the game's space) point outwards.</summary>
static class Forms
{
    const int DiscSides = 12;

    public static List<Triangle> Of(Shape s, string place)
    {
        // The first match wins: a shape with both a loft and a box becomes a loft. A loft of one
        // ring doesn't match and falls through to the cases below.
        var form = s switch
        {
            { Loft: [_, _, ..] } => Loft(s),
            { Blob: not null } => Blob(s),
            { Box: not null } => Box(s),
            { Disc: not null } => Disc(s),
            _ => throw new InvalidDataException($"{place}: a form needs a blob, a box, a disc or a loft of two rings or more"),
        };
        // The turn pivots on s.Center, so it must come before the steps that move the form away
        // from there.
        if (s.Turn is { } turn) form = Placed(form, [Moved(-s.Center) * Turned(turn[0], turn[1], turn[2]) * Moved(s.Center)]);
        // The identity matrix keeps the form itself beside its copies.
        if (s.Copies is { } copies) form = Placed(form, [Matrix4x4.Identity, .. copies.Select(copy => Copy(copy, s.Center with { Y = 0 }))]);
        // A row is a count and a step, and i = 0 is the form itself. Rows multiply: [3, 1, 0, 0]
        // and then [2, 0, 0, 4] give six forms. A count of 0 leaves nothing.
        foreach (var row in s.Repeat) form = Placed(form, Enumerable.Range(0, (int)row[0]).Select(i => Moved(new Vector3(row.AsSpan(1)) * i)));
        // These turns are about the y axis through the origin, not through the shape. Around = 4
        // gives 0, 90, 180 and 270 degrees; 1 changes nothing, and 0 leaves no triangles.
        return Placed(form, Enumerable.Range(0, s.Around).Select(i => Turned(0, 360f * i / s.Around, 0)));
    }

    /// <summary>
    /// The leftmost matrix acts first: the foot goes to the origin, so that scale and turn leave it
    /// in place, and then back and on by the first three numbers. The fourth is a turn in degrees
    /// (0 if absent), the fifth a scale (1 if absent).
    /// </summary>
    static Matrix4x4 Copy(float[] copy, Vector3 foot) =>
        Moved(-foot) * Matrix4x4.CreateScale(copy.Length > 4 ? copy[4] : 1) * Turned(0, copy.ElementAtOrDefault(3), 0) * Moved(foot + new Vector3(copy));

    static Matrix4x4 Moved(Vector3 by) => Matrix4x4.CreateTranslation(by);

    static Matrix4x4 Turned(float x, float y, float z) =>
        Matrix4x4.CreateFromYawPitchRoll(float.DegreesToRadians(y), float.DegreesToRadians(x), float.DegreesToRadians(z));

    /// <summary>Copies of the form, one for each matrix.</summary>
    static List<Triangle> Placed(List<Triangle> form, IEnumerable<Matrix4x4> places) =>
        [.. from m in places from t in form select (Vector3.Transform(t.A, m), Vector3.Transform(t.B, m), Vector3.Transform(t.C, m))];

    /// <summary>A disc of triangles that all start at its centre.</summary>
    static List<Triangle> Disc(Shape s)
    {
        // Naming Rim(k + 1) before Rim(k) makes the normal point up, along +y, if both radii are
        // positive.
        return [.. Enumerable.Range(0, DiscSides).Select(k => (s.Center, Rim(k + 1), Rim(k)))];

        Vector3 Rim(int k) => s.Center + new Vector3(MathF.Cos(k * MathF.Tau / DiscSides) * s.Disc![3], 0, MathF.Sin(k * MathF.Tau / DiscSides) * s.Disc[4]);
    }

    static List<Triangle> Loft(Shape s)
    {
        // The seed depends only on the counts, so two lofts with equal numbers of rings and sides
        // share the same pattern of roughness.
        var dice = new Random(s.Loft!.Length * 31 + s.Sides);
        var rings = new List<Vector3[]>();
        for (var i = 0; i < s.Loft.Length; i++)
        {
            var r = s.Loft[i];
            var center = Center(i);
            // A ring between two others is set across the line from the previous centre to the
            // next, which shares the bend between both segments. The end rings have one neighbour
            // only and use their own centre instead. The two centres must differ, or there is no
            // direction.
            var along = Vector3.Normalize(Center(Math.Min(i + 1, s.Loft.Length - 1)) - Center(Math.Max(i - 1, 0)));
            var (side, depth) = Axes(along);
            var ring = new Vector3[s.Sides];
            for (var k = 0; k < s.Sides; k++)
            {
                // A square beam is turned so that it rests on a flat side, and its radius is half its width.
                var angle = (k + (s.Sides == 4 ? 0.5f : 0)) * MathF.Tau / s.Sides;
                var reach = (s.Sides == 4 ? MathF.Sqrt(2) : 1) * (1 + s.Rough * (2 * dice.NextSingle() - 1));
                // The last number of a ring is its radius along depth. With four numbers that is
                // r[3] again, so the ring is round; a fifth makes it oval.
                ring[k] = center + (side * MathF.Cos(angle) * r[3] + depth * MathF.Sin(angle) * r[^1]) * reach;
            }
            rings.Add(ring);
        }
        var made = new List<Triangle>();
        for (var i = 0; i + 1 < rings.Count; i++)
            for (var k = 0; k < s.Sides; k++)
            {
                // The remainder joins the last side to the first. If a ring has radius 0, one of
                // the two triangles of each side has no area and Outward drops it, so a loft can
                // end in a point.
                var (a, b, c, d) = (rings[i][k], rings[i][(k + 1) % s.Sides], rings[i + 1][(k + 1) % s.Sides], rings[i + 1][k]);
                var inside = (Center(i) + Center(i + 1)) / 2;
                Outward(made, a, b, c, inside);
                Outward(made, a, c, d, inside);
            }
        // The neighbouring ring's centre serves as the inside, so each cap faces away from the
        // body.
        Cap(made, rings[0], Center(0), Center(1));
        Cap(made, rings[^1], Center(rings.Count - 1), Center(rings.Count - 2));
        return made;

        Vector3 Center(int i) => new(s.Loft[i][0], s.Loft[i][1], s.Loft[i][2]);
    }

    static void Cap(List<Triangle> into, Vector3[] ring, Vector3 center, Vector3 inside)
    {
        for (var k = 0; k < ring.Length; k++) Outward(into, center, ring[k], ring[(k + 1) % ring.Length], inside);
    }

    static (Vector3 Side, Vector3 Depth) Axes(Vector3 along)
    {
        // The reference must not be parallel to the direction, or nothing would be left of it in
        // the next step. For an upright loft, side is x and depth is z.
        var reference = MathF.Abs(along.X) > 0.8f ? Vector3.UnitZ : Vector3.UnitX;
        var side = Vector3.Normalize(reference - along * Vector3.Dot(reference, along));
        return (side, Vector3.Cross(side, along));
    }

    /// <summary>
    /// Adds a triangle, with b and c swapped if its normal points towards the inside point.
    /// Triangles with almost no area are dropped, since they have no usable normal.
    /// </summary>
    static void Outward(List<Triangle> into, Vector3 a, Vector3 b, Vector3 c, Vector3 inside)
    {
        var normal = Vector3.Cross(b - a, c - a);
        if (normal.LengthSquared() < 1e-14f) return;
        into.Add(Vector3.Dot(normal, (a + b + c) / 3 - inside) >= 0 ? (a, b, c) : (a, c, b));
    }

    static List<Triangle> Blob(Shape s)
    {
        var b = s.Blob!;
        var center = new Vector3(b[0], b[1], b[2]);
        var radius = b.Length > 5 ? new Vector3(b[3], b[4], b[5]) : new Vector3(b[3]);
        // Neighbouring triangles share corners. Each corner is displaced once and then looked up,
        // otherwise roughness would tear the surface open.
        var moved = new Dictionary<Vector3, Vector3>();
        var dice = new Random((int)(b[0] * 7 + b[1] * 13 + b[3] * 1000) & 0xFFFF);
        var made = new List<Triangle>();
        foreach (var (a, p, c) in Icosphere(s.Detail)) Outward(made, Place(a), Place(p), Place(c), center);
        return made;

        Vector3 Place(Vector3 on)
        {
            var key = new Vector3(MathF.Round(on.X, 3), MathF.Round(on.Y, 3), MathF.Round(on.Z, 3));
            if (!moved.TryGetValue(key, out var at)) moved[key] = at = center + on * radius * (1 + s.Rough * (2 * dice.NextSingle() - 1));
            return at;
        }
    }

    /// <summary>
    /// Starts with the 20 faces of an icosahedron and splits each into four per level: 20, 80, 320.
    /// Corners lie at distance 1 from the origin.
    /// </summary>
    static List<Triangle> Icosphere(int detail)
    {
        var t = (1 + MathF.Sqrt(5)) / 2;
        Vector3[] v = [new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t),
                       new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1), new(-t, 0, -1), new(-t, 0, 1)];
        int[] f = [0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
                   3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1];
        var faces = new List<Triangle>();
        foreach (var face in f.Select(corner => Vector3.Normalize(v[corner])).Chunk(3)) faces.Add((face[0], face[1], face[2]));
        for (; detail > 0; detail--)
            faces = faces.SelectMany(x =>
            {
                // Normalizing lifts the midpoints onto the sphere; without it the pieces would
                // stay in the plane of the old face.
                var (ab, bc, ca) = (Vector3.Normalize(x.A + x.B), Vector3.Normalize(x.B + x.C), Vector3.Normalize(x.C + x.A));
                return new Triangle[] { (x.A, ab, ca), (ab, x.B, bc), (ca, bc, x.C), (ab, bc, ca) };
            }).ToList();
        return faces;
    }

    static List<Triangle> Box(Shape s)
    {
        var b = s.Box!;
        var (center, half) = (new Vector3(b[0], b[1], b[2]), new Vector3(b[3], b[4], b[5]) / 2);
        var made = new List<Triangle>();
        foreach (var sign in (ReadOnlySpan<int>)[-1, 1])
        {
            // Corners must go around the edge of the side, because Quad splits it along the
            // diagonal from the first to the third.
            Quad(Corner(sign, -1, -1), Corner(sign, 1, -1), Corner(sign, 1, 1), Corner(sign, -1, 1));
            Quad(Corner(-1, sign, -1), Corner(1, sign, -1), Corner(1, sign, 1), Corner(-1, sign, 1));
            Quad(Corner(-1, -1, sign), Corner(1, -1, sign), Corner(1, 1, sign), Corner(-1, 1, sign));
        }
        return made;

        // Only the upper corners are tapered. With Taper = 0 they meet in one point, and Outward
        // drops the top.
        Vector3 Corner(int x, int y, int z) => center + half * (y > 0 ? new Vector3(x * s.Taper, y, z * s.Taper) : new Vector3(x, y, z));

        void Quad(Vector3 p, Vector3 q, Vector3 r, Vector3 t)
        {
            Outward(made, p, q, r, center);
            Outward(made, p, r, t, center);
        }
    }
}
