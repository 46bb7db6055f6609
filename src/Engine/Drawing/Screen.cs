namespace Nerrin.Engine;

/// <summary>The drawing area in pixels. Screen points start at the lower left.</summary>
public static class Screen
{
    public static int Width { get; internal set; } = 1280;
    public static int Height { get; internal set; } = 720;

    /// <summary>After the size changed; before the frame's steps.</summary>
    public static event Action? Resized;

    internal static void Resize(int width, int height)
    {
        if (width == Width && height == Height || width <= 0 || height <= 0) return;
        (Width, Height) = (width, height);
        GameLoop.Serve(Resized);
    }
}
