namespace Nerrin.Engine;

/// <summary>The size of the drawing area, in pixels. Points on the screen are measured from the lower left.</summary>
public static class Screen
{
    const int UsualWidth = 1280, UsualHeight = 720;

    public static int Width { get; private set; } = UsualWidth;
    public static int Height { get; private set; } = UsualHeight;

    /// <summary>Raised when the size has changed, before the steps of the frame.</summary>
    public static event Action? Resized;

    internal static void Resize(int width, int height)
    {
        if (width == Width && height == Height || width <= 0 || height <= 0) return;
        (Width, Height) = (width, height);
        GameLoop.Serve(Resized);
    }

    /// <summary>Restores the usual size. An open window keeps its own.</summary>
    internal static void Reset()
    {
        if (!Window.IsOpen) (Width, Height) = (UsualWidth, UsualHeight);
    }
}
