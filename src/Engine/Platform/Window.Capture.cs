using Raylib_cs;

namespace Nerrin.Engine;

public static unsafe partial class Window
{
    static readonly List<Action<int, int, byte[]>> captures = [];

    /// <summary>
    /// Passes the next finished frame to the taker: its width, its height, and four bytes for each pixel from the top row down. Does nothing if there is
    /// no window, or no picture in it.
    /// </summary>
    public static void Capture(Action<int, int, byte[]> taker) { if (IsOpen && !Gpu.DrawsNothing) captures.Add(taker); }

    /// <summary>Passes on the next finished frame as a texture, to show it again or to fade from it.</summary>
    public static void CaptureTexture(Action<Texture> taker) =>
        Capture((width, height, rgba) => taker(new Texture(width, height, [.. rgba], "capture")));

    public static void SaveScreenshot(string path) => Capture((width, height, rgba) =>
    {
        Pictures.SavePng(path, width, height, rgba);
        Log.Info($"saved the picture {path}");
    });

    internal static void TakeCaptures()
    {
        if (captures.Count == 0) return;
        var pixels = Rlgl.ReadScreenPixels(Screen.Width, Screen.Height);
        var rgba = new ReadOnlySpan<byte>(pixels, Screen.Width * Screen.Height * 4).ToArray();
        Raylib.MemFree(pixels);
        var takers = captures.ToArray();
        captures.Clear();
        foreach (var taker in takers)
            try { taker(Screen.Width, Screen.Height, rgba); }
            catch (Exception e) { Log.Error("a screen capture failed", e); }
    }
}
