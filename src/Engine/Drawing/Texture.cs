using System.Buffers;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>An image on the graphics card; without a window, only its size is known. The texture coordinate (0, 0) is its lower left corner.</summary>
public class Texture : EngineObject
{
    byte[]? waiting;
    (bool Repeat, bool Smooth)? configured;
    readonly GpuTexture gpu = new();

    public Texture() { }

    /// <summary>
    /// Creates a texture from four bytes for each pixel (red, green, blue, alpha), with the top row first. Any thread may do this. The texture is
    /// sent to the card when it is first drawn.
    /// </summary>
    public Texture(int width, int height, byte[] rgba, string name = "")
    {
        if (rgba.Length != width * height * 4)
            throw new ArgumentException($"{width} x {height} pixels are {width * height * 4} bytes, not {rgba.Length}");
        (Width, Height, waiting, Name) = (width, height, rgba, name);
    }

    /// <summary>Creates a texture from the bytes of a .png or .jpg file, on any thread. Throws if they are neither.</summary>
    public static unsafe Texture Decode(ReadOnlySpan<byte> file, string name = "")
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        var image = Raylib.LoadImageFromMemory(file switch { [0x89, ..] => ".png", [(byte)'B', ..] => ".bmp", _ => ".jpg" }, file.ToArray());
        if (image.Data == null) throw new System.IO.InvalidDataException("it isn't a picture");
        Raylib.ImageFormat(&image, PixelFormat.UncompressedR8G8B8A8);
        var rgba = new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * 4).ToArray();
        Raylib.UnloadImage(image);
        return new Texture(image.Width, image.Height, rgba, name);
    }

    /// <summary>Creates a texture to be filled by <see cref="Update"/>. It is transparent white, since smoothing at an edge would otherwise blend in black.</summary>
    internal static Texture Blank(int width, int height, string name)
    {
        var rgba = new byte[width * height * 4];
        MakeBlank(rgba);
        return new Texture(width, height, rgba, name);
    }

    static void MakeBlank(Span<byte> rgba) => MemoryMarshal.Cast<byte, uint>(rgba).Fill(0x00FFFFFF);

    public int Width { get; protected set; }
    public int Height { get; protected set; }
    public bool Repeat { get; set; }
    public bool Smooth { get; set; } = true;

    /// <summary>Replaces part of the image. x and y are measured from the top left, like the rows.</summary>
    public unsafe void Update(int x, int y, int width, int height, ReadOnlySpan<byte> rgba)
    {
        if (x < 0 || y < 0 || x + width > Width || y + height > Height)
            throw new ArgumentOutOfRangeException(nameof(width), "the part lies outside the picture");
        if (waiting != null)
            for (var row = 0; row < height; row++)
                rgba.Slice(row * width * 4, width * 4).CopyTo(waiting.AsSpan(((y + row) * Width + x) * 4));
        else if (gpu.Id != 0)
        {
            Gpu.SpareSlots();
            var turned = BottomFirst(rgba, width, height);
            fixed (byte* p = turned) Rlgl.UpdateTexture(gpu.Id, x, Height - y - height, width, height, PixelFormat.UncompressedR8G8B8A8, p);
            ArrayPool<byte>.Shared.Return(turned);
        }
    }

    /// <summary>Adds blank rows below the image until it has that height.</summary>
    internal void Extend(int height)
    {
        if (waiting != null)
        {
            var before = waiting.Length;
            Array.Resize(ref waiting, Width * height * 4);
            MakeBlank(waiting.AsSpan(before));
        }
        else gpu.Extend(Width, Height, height);
        (Height, configured) = (height, null);
    }

    /// <summary>Frees the texture on the card at once, instead of when nothing refers to it any more. It must not be drawn again.</summary>
    public virtual void Release() => gpu.Release();

    /// <summary>Turns the rows round, since the card expects the lowest one first. The array is rented, and may be longer than the image.</summary>
    static byte[] BottomFirst(ReadOnlySpan<byte> rgba, int width, int height)
    {
        var turned = ArrayPool<byte>.Shared.Rent(rgba.Length);
        for (var row = 0; row < height; row++)
            rgba.Slice(row * width * 4, width * 4).CopyTo(turned.AsSpan((height - 1 - row) * width * 4));
        return turned;
    }

    /// <summary>The card's number for the texture. If the texture isn't on the card yet, it is sent there. Main thread only, with an open window.</summary>
    internal virtual unsafe uint GpuId
    {
        get
        {
            if (waiting != null)
            {
                Gpu.SpareSlots();
                var turned = BottomFirst(waiting, Width, Height);
                fixed (byte* p = turned) gpu.Id = Rlgl.LoadTexture(p, Width, Height, PixelFormat.UncompressedR8G8B8A8, 1);
                ArrayPool<byte>.Shared.Return(turned);
                waiting = null;
                gpu.Size = Width * Height * 4;
            }
            if (configured != (Repeat, Smooth))
            {
                configured = (Repeat, Smooth);
                Gpu.SpareSlots();
                gpu.Configure(Repeat, Smooth);
            }
            return gpu.Id;
        }
    }

    public static Texture White { get; } = new(1, 1, [255, 255, 255, 255], "white");
}
