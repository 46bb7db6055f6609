/*
 * Computes small repeating textures pixel by pixel, and encodes raw pixels as PNG through raylib.
 * MakeNoise adds up four layers from Smooth, with cells of 16, 8, 4 and 2 pixels, and replaces
 * each sum by its rank among all sums. Make turns a function of x and y into a texture.
 */
using System.IO;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>Textures made by code.</summary>
public static class Pictures
{
    /// <summary>
    /// Must stay a multiple of the largest cell, 16, or the noise no longer meets itself at the
    /// edges.
    /// </summary>
    const int NoiseSize = 64;

    /// <summary>Soft clouds that tile, used for dissolving things. For any brightness from 0 to 1, exactly that share of the texture is darker.</summary>
    public static Texture Noise { get; } = MakeNoise();

    /// <summary>A texture that replaces a missing one.</summary>
    public static Texture Checker { get; } =
        Make("missing", 8, static (x, y) => (x / 4 + y / 4) % 2 == 0 ? new Color(1, 0, 1) : new Color(0.12f, 0, 0.12f));

    static Texture MakeNoise()
    {
        var clouds = new float[NoiseSize * NoiseSize];
        for (var i = 0; i < clouds.Length; i++)
            for (int cell = 16, weight = 4; weight > 0; cell /= 2, weight--)
                clouds[i] += weight * Smooth(i % NoiseSize, i / NoiseSize, cell);
        // The place of a value in this sorted copy is its rank, and the search always finds it.
        // Place 2048 of 4096 gives 0.98 * 0.5 = 0.49.
        var sorted = (float[])clouds.Clone();
        Array.Sort(sorted);
        return Make("noise", NoiseSize, (x, y) =>
        {
            // The noise is never quite white, so that a fully dissolved thing is completely gone.
            var rank = 0.98f * Array.BinarySearch(sorted, clouds[y * NoiseSize + x]) / clouds.Length;
            return new Color(rank, rank, rank);
        });
    }

    public static void SavePng(string path, int width, int height, byte[] rgba) => File.WriteAllBytes(path, EncodePng(width, height, rgba));

    public static unsafe byte[] EncodePng(int width, int height, byte[] rgba)
    {
        // Pinned because raylib reads both through pointers: width * height * 4 bytes of pixels,
        // and the type up to its zero byte.
        fixed (byte* p = rgba, type = ".png\0"u8)
        {
            var image = new Image { Data = p, Width = width, Height = height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 };
            var size = 0;
            var file = Raylib.ExportImageToMemory(image, (sbyte*)type, &size);
            if (file == null) throw new IOException("the picture is empty");
            // The buffer belongs to raylib, so it is copied before raylib's own function frees it.
            var bytes = new ReadOnlySpan<byte>(file, size).ToArray();
            Raylib.MemFree(file);
            return bytes;
        }
    }

    static Texture Make(string name, int size, Func<int, int, Color> pixel)
    {
        var rgba = new byte[size * size * 4];
        for (var i = 0; i < size * size; i++) BitConverter.TryWriteBytes(rgba.AsSpan(i * 4), CanvasVertex.Pack(pixel(i % size, i / size)));
        // Only textures larger than 8 pixels are smoothed, so the checker keeps its hard edges.
        return new Texture(size, size, rgba, name) { Repeat = true, Smooth = size > 8 };
    }

    static float Smooth(int x, int y, int cell)
    {
        int x0 = x / cell, y0 = y / cell, cells = NoiseSize / cell;
        float fx = Ease.Smooth((float)(x % cell) / cell), fy = Ease.Smooth((float)(y % cell) / cell);
        var below = float.Lerp(Random(x0, y0), Random(x0 + 1, y0), fx);
        var above = float.Lerp(Random(x0, y0 + 1), Random(x0 + 1, y0 + 1), fx);
        return float.Lerp(below, above, fy);

        // The remainders make the noise tile: with cells of 16 there are 4 across, so pixel 63
        // blends column 3 with column 4, which is column 0 again. The hash needs overflow to wrap,
        // and 16 of its bits give a value from 0 to 1.
        float Random(int a, int b)
        {
            var n = (uint)(a % cells * 73856093 ^ b % cells * 19349663 ^ cell * 83492791);
            n = (n ^ n >> 13) * 1274126177;
            return (n >> 8 & 0xFFFF) / 65535f;
        }
    }
}
