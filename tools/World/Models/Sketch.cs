/*
 * Rasterises solids in memory and encodes the result as a .png. Sample draws all triangles at once
 * into a grid finer than the image, where a depth for each sample decides which surface is seen,
 * and returns a function that averages the samples of one pixel. Png calls such a function for
 * every pixel and packs the rows; it accepts any function of column and row, so images that aren't
 * drawn from solids can use it too.
 */
using System;
using System.Buffers.Binary;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>Draws triangles into a square .png without a graphics card: flat light, smooth edges, a transparent background.</summary>
static class Sketch
{
    /// <summary>How many samples are taken along each side of a pixel.</summary>
    const int Fine = 3;

    static readonly Vector3 toSun = Vector3.Normalize(new(-0.45f, 0.7f, -0.6f));
    /// <summary>
    /// A face turned fully to the sun gets the sum of both, which is above 1; Png clamps what
    /// becomes too bright.
    /// </summary>
    static readonly Vector3 shade = new(0.68f, 0.68f, 0.76f), sun = new(0.55f, 0.5f, 0.38f);

    /// <param name="frame">The square that is drawn, as it is after the rotation; the viewer looks along +z.</param>
    /// <param name="round">Whether only the circle within the square is drawn.</param>
    public static byte[] Draw(Solid solid, Matrix4x4 turn, (Vector2 Middle, float Side) frame, int pixels, bool round = false) =>
        Png(pixels, Sample([(solid, turn)], frame, pixels, round));

    /// <summary>Draws several things into one image, each turned and placed by its matrix, and returns the colour of every pixel.</summary>
    public static Func<int, int, Vector4> Sample(IEnumerable<(Solid Solid, Matrix4x4 Turn)> things, (Vector2 Middle, float Side) frame, int pixels, bool round = false)
    {
        var n = pixels * Fine;
        var (depths, samples) = (new float[n * n], new Vector3[n * n]);
        // This value marks a sample that nothing covers. Pixel relies on it to find the
        // transparent ones.
        Array.Fill(depths, float.MaxValue);
        foreach (var (solid, turn) in things)
        {
            // From the frame to samples, with y flipped because rows run downward. For a frame of
            // side 2 around 0 and 32 pixels, n is 96 and the point (0.5, 0.5) lands at (72, 24). Z
            // stays as it is, and smaller is nearer.
            var points = solid.Positions.ConvertAll(p =>
            {
                var turned = Vector3.Transform(p, turn);
                var share = (turned.AsVector2() - frame.Middle) / frame.Side;
                return new Vector3((0.5f + share.X) * n, (0.5f - share.Y) * n, turned.Z);
            });
            for (var i = 0; i < solid.Indices.Count; i += 3) Triangle(solid, turn, points, solid.Indices[i], solid.Indices[i + 1], solid.Indices[i + 2]);
        }
        return Pixel;

        void Triangle(Solid solid, Matrix4x4 turn, List<Vector3> points, int ia, int ib, int ic)
        {
            var (a, b, c) = (points[ia], points[ib], points[ic]);
            // Twice the area, with a sign that depends on the winding. Dividing by it below makes
            // the weights positive inside either way, so both sides of a face are drawn. Zero is a
            // face seen edge-on, which can't be divided by.
            var area = Edge(a, b, c.X, c.Y);
            if (area == 0) return;
            // The normal of the first corner lights the whole face, while colours blend between
            // the corners.
            var light = shade + sun * Math.Max(0, Vector3.Dot(Vector3.Normalize(Vector3.TransformNormal(solid.Normals[ia], turn)), toSun));
            var (ca, cb, cc) = (solid.Colors[ia].AsVector3(), solid.Colors[ib].AsVector3(), solid.Colors[ic].AsVector3());
            var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
            for (var y = Math.Max(0, (int)min.Y); y <= Math.Min(n - 1, (int)max.Y); y++)
                for (var x = Math.Max(0, (int)min.X); x <= Math.Min(n - 1, (int)max.X); x++)
                {
                    // Each weight comes from the edge opposite its corner: at a itself, wa is 1
                    // and the others are 0.
                    var (wa, wb, wc) = (Edge(b, c, x, y) / area, Edge(c, a, x, y) / area, Edge(a, b, x, y) / area);
                    var depth = wa * a.Z + wb * b.Z + wc * c.Z;
                    // At equal depth the face drawn first stays.
                    if (wa < 0 || wb < 0 || wc < 0 || depth >= depths[y * n + x]) continue;
                    (depths[y * n + x], samples[y * n + x]) = (depth, (wa * ca + wb * cb + wc * cc) * light);
                }
        }

        Vector4 Pixel(int column, int row)
        {
            var (sum, count) = (Vector3.Zero, 0);
            for (var y = row * Fine; y < (row + 1) * Fine; y++)
                for (var x = column * Fine; x < (column + 1) * Fine; x++)
                    if (depths[y * n + x] < float.MaxValue && (!round || Vector2.Distance(new(x, y), new(n / 2f)) < n / 2f))
                        (sum, count) = (sum + samples[y * n + x], count + 1);
            // The colour is the mean of the covered samples only, so that rims don't darken;
            // coverage goes into alpha. With 3 of 9 samples covered, the colour is in full
            // strength and alpha is 1/3. Max prevents 0 / 0 in an empty pixel.
            return new Vector4(sum / Math.Max(1, count), (float)count / (Fine * Fine));
        }
    }

    static float Edge(Vector3 from, Vector3 to, float x, float y) => (to.X - from.X) * (y - from.Y) - (to.Y - from.Y) * (x - from.X);

    public static byte[] Png(int side, Func<int, int, Vector4> pixel)
    {
        using var packed = new MemoryStream();
        // Has to be disposed before packed is read, since the stream writes its last data and its
        // checksum only then.
        using (var rows = new ZLibStream(packed, CompressionLevel.Fastest))
        {
            // In a .png each row begins with the number of its filter; 0 is none.
            var row = new byte[1 + side * 4];
            for (var y = 0; y < side; y++)
            {
                for (var x = 0; x < side; x++)
                {
                    var color = Vector4.Clamp(pixel(x, y), Vector4.Zero, Vector4.One) * 255;
                    for (var channel = 0; channel < 4; channel++) row[1 + x * 4 + channel] = (byte)color[channel];
                }
                rows.Write(row);
            }
        }
        // The header's 8 and 6 mean 8 bits per channel and colour with alpha, which must match the
        // four bytes per pixel written above.
        return [0x89, .. "PNG\r\n\x1a\n"u8, .. Chunk([.. "IHDR"u8, .. Number((uint)side), .. Number((uint)side), 8, 6, 0, 0, 0]),
            .. Chunk([.. "IDAT"u8, .. packed.ToArray()]), .. Chunk([.. "IEND"u8])];
    }

    /// <summary>
    /// Takes the four letters of the name with the data behind them. The length counts the data
    /// alone, hence - 4, but the checksum covers both.
    /// </summary>
    static byte[] Chunk(byte[] named) => [.. Number((uint)named.Length - 4), .. named, .. Number(~named.Aggregate(~0u, Crc))];

    /// <summary>
    /// Adds one byte to a CRC-32, lowest bit first. The multiplication applies the polynomial only
    /// if the bit shifted out is 1. Chunk starts from all ones and inverts the end result.
    /// </summary>
    static uint Crc(uint crc, byte next)
    {
        crc ^= next;
        for (var bit = 0; bit < 8; bit++) crc = crc >> 1 ^ (crc & 1) * 0xEDB88320;
        return crc;
    }

    static byte[] Number(uint value)
    {
        var bytes = new byte[4];
        BinaryPrimitives.WriteUInt32BigEndian(bytes, value);
        return bytes;
    }
}
