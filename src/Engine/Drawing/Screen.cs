namespace Nerrin.Engine;

/// <summary>The size of the drawing area, in pixels. Points on the screen are measured from the lower left.</summary>
public static class Screen
{
    public static int Width { get; internal set; } = 1280;
    public static int Height { get; internal set; } = 720;

    /// <summary>Raised when the size has changed, before the steps of the frame.</summary>
    public static event Action? Resized;

    internal static void Resize(int width, int height)
    {
        if (width == Width && height == Height || width <= 0 || height <= 0) return;
        (Width, Height) = (width, height);
        GameLoop.Serve(Resized);
    }
}
