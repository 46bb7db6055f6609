using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>What the drawing classes share of the graphics card. Main thread only, but for <see cref="FreeLater"/>.</summary>
static unsafe class Gpu
{
    static readonly ConcurrentQueue<(Action<uint> Free, uint Id)> unused = new();

    /// <summary>A window is open. Without one nothing may touch the card.</summary>
    public static bool Ready { get; private set; }

    static string Card => Marshal.PtrToStringAnsi(getString(0x1F01)) ?? "";

    /// <summary>No graphics card: the processor computes every pixel, and everything costs a hundred times as much.</summary>
    public static bool DrawsInSoftware => inSoftware ??= Card.Contains("llvmpipe") || Card.Contains("softpipe") || Card.Contains("SwiftShader") || Card.Contains("GDI");
    static bool? inSoftware;

    public static void Open()
    {
        Ready = true;
        Log.Info($"drawing with {Card}");
        // Fronts are clockwise, so what the card calls the front is the back.
        Rlgl.SetCullFace(0);
        Rlgl.EnableBackfaceCulling();
    }

    public static void Close()
    {
        FreeUnused();
        Ready = false;
    }

    /// <summary>Bytes of all meshes and pictures that were sent to the card.</summary>
    public static long Memory => memory;
    static long memory;

    /// <summary>Tells the change from one size to another. Any thread.</summary>
    public static int Resize(int from, int to)
    {
        System.Threading.Interlocked.Add(ref memory, to - from);
        return to;
    }

    /// <summary>For finalizers: the card takes calls from the main thread only.</summary>
    public static void FreeLater(Action<uint> free, uint id) { if (id != 0) unused.Enqueue((free, id)); }

    public static void FreeUnused()
    {
        while (unused.TryDequeue(out var item)) item.Free(item.Id);
    }

    public static void Bind(int slot, uint texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
    }

    /// <summary>To be called before a texture is made or changed: raylib unbinds whatever the active slot holds.</summary>
    public static void SpareSlots() => Rlgl.ActiveTextureSlot(15);

    // raylib leaves these out; every system's own GL library has them.
    static readonly nint library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "opengl32.dll" : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL" : "libGL.so.1");
    static readonly delegate* unmanaged<uint, void> depthFunc = (delegate* unmanaged<uint, void>)NativeLibrary.GetExport(library, "glDepthFunc");
    static readonly delegate* unmanaged<uint, nint> getString = (delegate* unmanaged<uint, nint>)NativeLibrary.GetExport(library, "glGetString");
    static readonly delegate* unmanaged<uint, void> clear = (delegate* unmanaged<uint, void>)NativeLibrary.GetExport(library, "glClear");

    /// <summary>Draws what is nearer than the depth picture, or only what is hidden by it.</summary>
    public static void DrawHidden(bool hidden) => depthFunc(hidden ? 0x0204u : 0x0203u);

    public static void ClearDepth() => clear(0x0100);
}

/// <summary>A texture's place on the card, given back when nothing refers to it any more.</summary>
sealed class GpuTexture
{
    public uint Id;
    int size;

    /// <summary>In bytes.</summary>
    public int Size { set => size = Gpu.Resize(size, value); }

    ~GpuTexture()
    {
        Gpu.FreeLater(Rlgl.UnloadTexture, Id);
        Size = 0;
    }

    public void Configure(bool repeat, bool smooth)
    {
        const int wrapS = 0x2802, wrapT = 0x2803, magnify = 0x2800, minify = 0x2801, repeats = 0x2901, clamps = 0x812F, linear = 0x2601, nearest = 0x2600;
        Rlgl.TextureParameters(Id, wrapS, repeat ? repeats : clamps);
        Rlgl.TextureParameters(Id, wrapT, repeat ? repeats : clamps);
        Rlgl.TextureParameters(Id, magnify, smooth ? linear : nearest);
        Rlgl.TextureParameters(Id, minify, smooth ? linear : nearest);
    }
}
