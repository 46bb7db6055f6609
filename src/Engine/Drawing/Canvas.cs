namespace Nerrin.Engine;

/// <summary>A corner of a canvas quad: pixels from the lower left, texture point, colour as four halves.</summary>
public readonly record struct CanvasVertex(Vector2 Position, Vector2 Uv, ulong Rgba)
{
    public CanvasVertex(Vector2 position, Vector2 uv, Color color) : this(position, uv, Halves(color)) { }

    /// <summary>Unlike bytes, halves can be greater than 1. A button under the mouse needs that, since it brightens its picture.</summary>
    public static ulong Halves(Color c)
    {
        return Bits(c.R) | Bits(c.G) << 16 | Bits(c.B) << 32 | Bits(c.A) << 48;
        static ulong Bits(float f) => BitConverter.HalfToUInt16Bits((Half)Math.Max(f, 0));
    }

    /// <summary>The colour as a number, with red in the lowest byte, as the graphics card reads it.</summary>
    public static uint Pack(Color c)
    {
        return Byte(c.R) | Byte(c.G) << 8 | Byte(c.B) << 16 | Byte(c.A) << 24;
        static uint Byte(float f) => (uint)(Math.Clamp(f, 0, 1) * 255 + 0.5f);
    }
}

/// <summary>
/// Draws flat images over the finished world, in the order of the calls. Only listeners of its events may draw; these events are raised once a frame.
/// Points are in pixels from the lower left of the screen.
/// </summary>
public static partial class Canvas
{
    static readonly Stack<(Vector2 Min, Vector2 Max)> clips = new();
    static CanvasVertex[] vertices = new CanvasVertex[4096];
    static Batch[] batches = new Batch[64];
    static int vertexCount, batchCount;

    record struct Batch(Texture? Texture, Material? Material, Vector2 ClipMin, Vector2 ClipMax, int First, int Count);

    /// <summary>Raised before the widgets are drawn, and after everything else, including the cameras that draw over the interface.</summary>
    public static event Action? DrawingBelow, DrawingOnTop;

    /// <summary>How many quads the last frame had, and how many batches they took. This shows what an interface costs.</summary>
    public static (int Quads, int Batches) Cost { get; private set; }

    /// <param name="uvMin">The texture coordinate at the lower left corner.</param>
    public static void Quad(
        Texture? texture, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color color, Material? material = null)
    {
        var rgba = CanvasVertex.Halves(color);
        Quads(texture,
        [
            new(min, uvMin, rgba), new(new Vector2(max.X, min.Y), new Vector2(uvMax.X, uvMin.Y), rgba),
            new(max, uvMax, rgba), new(new Vector2(min.X, max.Y), new Vector2(uvMin.X, uvMax.Y), rgba),
        ], material);
    }

    /// <summary>Draws quads, each given by its four corners in either direction. For a triangle, repeat one corner.</summary>
    /// <param name="material">A material with another shader and other values. Without a texture the quads are white.</param>
    public static void Quads(Texture? texture, ReadOnlySpan<CanvasVertex> corners, Material? material = null)
    {
        if (corners.IsEmpty) return;
        var (clipMin, clipMax) = clips.TryPeek(out var clip) ? clip : (Vector2.Zero, new Vector2(Screen.Width, Screen.Height));
        if (clipMax.X <= clipMin.X || clipMax.Y <= clipMin.Y) return;
        while (vertexCount + corners.Length > vertices.Length) Array.Resize(ref vertices, vertices.Length * 2);
        corners.CopyTo(vertices.AsSpan(vertexCount));

        ref var last = ref batches[Math.Max(0, batchCount - 1)];
        if (batchCount > 0 && last.Texture == texture && last.Material == material && last.ClipMin == clipMin && last.ClipMax == clipMax)
            last.Count += corners.Length;
        else
        {
            if (batchCount == batches.Length) Array.Resize(ref batches, batchCount * 2);
            batches[batchCount++] = new Batch(texture, material, clipMin, clipMax, vertexCount, corners.Length);
        }
        vertexCount += corners.Length;
    }

    /// <summary>Hides everything outside the rectangle that is drawn from now on. If such rectangles are nested, all of them apply.</summary>
    public static void PushClip(Vector2 min, Vector2 max)
    {
        if (clips.TryPeek(out var outer)) (min, max) = (Vector2.Max(min, outer.Min), Vector2.Min(max, outer.Max));
        clips.Push((min, max));
    }

    public static void PopClip() => clips.Pop();

    /// <summary>Forgets what this frame has drawn so far.</summary>
    internal static void Wipe()
    {
        vertexCount = batchCount = 0;
        clips.Clear();
    }

    /// <summary>Empties the canvas, and draws what is below the widgets.</summary>
    internal static void Begin()
    {
        Wipe();
        GameLoop.Serve(DrawingBelow);
    }

    internal static void DrawTop()
    {
        Wipe();
        GameLoop.Serve(DrawingOnTop);
        Show();
    }

    /// <summary>Collects the frame's quads and shows them, if there is a window.</summary>
    internal static void DrawFrame()
    {
        Begin();
        GameLoop.Serve(WidgetTree.Draw);
        Cost = (vertexCount / 4, batchCount);
        if (Window.DrawsFrame) Show();
    }
}
