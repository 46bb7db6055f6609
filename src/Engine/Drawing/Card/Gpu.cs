using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>What all drawing classes need from the graphics card. Main thread only, except <see cref="FreeLater"/>.</summary>
static unsafe class Gpu
{
    static readonly ConcurrentQueue<(Action<uint> Free, uint Id)> unused = new();

    /// <summary>Whether a window is open. Without one, nothing may call the card.</summary>
    public static bool Ready { get; private set; }

    static string Card => Marshal.PtrToStringAnsi(Gl.GetString(Gl.Renderer)) ?? "";

    /// <summary>Whether there is no graphics card, so that the processor has to calculate every pixel. Everything then takes a hundred times as long.</summary>
    public static bool DrawsInSoftware { get; internal set; }

    /// <summary>Whether the driver ignores everything it is told to draw, so that only the game's own work is measured. It can't give back any pictures.</summary>
    public static bool DrawsNothing { get; private set; }

    public static void Open()
    {
        Ready = true;
        var card = Card;
        DrawsInSoftware = Array.Exists(["llvmpipe", "softpipe", "SwiftShader", "GDI"], card.Contains);
        DrawsNothing = card == "NOOP";
        Log.Info($"drawing with {card}");
        CullFronts(false);
        Rlgl.EnableBackfaceCulling();
    }

    // Hides the fronts or the backs of triangles. The game's fronts are clockwise, which the card treats as backs, so the two are swapped here.
    public static void CullFronts(bool fronts) => Rlgl.SetCullFace(fronts ? 1 : 0);

    public static void Close()
    {
        FreeUnused();
        Ready = false;
    }

    /// <summary>How many bytes all meshes and textures take on the card.</summary>
    public static long Memory => memory;
    static long memory;

    /// <summary>Records that the size of a mesh or texture has changed, in bytes, and returns the new size. Any thread.</summary>
    public static int Resize(int from, int to)
    {
        System.Threading.Interlocked.Add(ref memory, to - from);
        return to;
    }

    /// <summary>Frees something on the card in the next frame. For finalizers, since the card can only be called on the main thread.</summary>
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

    /// <summary>Call this before creating or changing a texture, since raylib then removes whatever texture is in the active slot.</summary>
    public static void SpareSlots() => Rlgl.ActiveTextureSlot(15);

    /// <summary>Whether to draw only what is hidden by things already drawn or, as usual, only what isn't.</summary>
    public static void DrawHidden(bool hidden) => Gl.DepthFunc(hidden ? Gl.Greater : Gl.LessOrEqual);

    public static void ClearDepth()
    {
        Rlgl.EnableDepthMask();
        Gl.Clear(Gl.DepthBits);
    }
}
