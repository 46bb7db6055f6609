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

    static string Card => Marshal.PtrToStringAnsi(Gl.GetString(Gl.Renderer)) ?? "";

    /// <summary>No graphics card: the processor computes every pixel, and everything costs a hundred times as much.</summary>
    public static bool DrawsInSoftware { get; internal set; }

    public static void Open()
    {
        Ready = true;
        var card = Card;
        DrawsInSoftware = Array.Exists(["llvmpipe", "softpipe", "SwiftShader", "GDI"], card.Contains);
        Log.Info($"drawing with {card}");
        CullFronts(false);
        Rlgl.EnableBackfaceCulling();
    }

    // Fronts are clockwise, so what the card calls the front is the back.
    public static void CullFronts(bool fronts) => Rlgl.SetCullFace(fronts ? 1 : 0);

    public static void Close()
    {
        FreeUnused();
        Ready = false;
    }

    /// <summary>Bytes of all meshes and pictures that were sent to the card.</summary>
    public static long Memory => memory;
    static long memory;

    /// <summary>Counts a mesh or picture whose size in bytes has changed, and returns the new size. Any thread.</summary>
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

    /// <summary>Draws what is nearer than the depth picture, or only what is hidden by it.</summary>
    public static void DrawHidden(bool hidden) => Gl.DepthFunc(hidden ? Gl.Greater : Gl.LessOrEqual);

    public static void ClearDepth()
    {
        Rlgl.EnableDepthMask();
        Gl.Clear(Gl.DepthBits);
    }
}
