namespace Nerrin.Engine;

/// <summary>What is done to the finished picture of the world; the interface stays as it is.</summary>
public static class ScreenEffects
{
    /// <summary>0 colour, 1 grey.</summary>
    public static float Gray { get; set; }
    /// <summary>Laid over the picture by its alpha.</summary>
    public static Color Overlay { get; set; }
    /// <summary>0 to about 0.3: smears away from the middle.</summary>
    public static float RadialBlur { get; set; }
    public static Texture? BlendTexture { get; set; }
    public static float BlendAmount { get; set; }
    /// <summary>Darker corners.</summary>
    public static float Vignette { get; set; } = 0.3f;

    /// <summary>The player's choice. The dark corners come and go with them.</summary>
    public static bool SmoothEdges { get; set; } = true;

    // Without a graphics card they would cost half of the frame.
    internal static bool Wanted => SmoothEdges && !Gpu.DrawsInSoftware || Gray > 0 || RadialBlur > 0 || Overlay.A > 0 || BlendAmount > 0;

    internal static void Reset() { Gray = RadialBlur = BlendAmount = 0; Overlay = Color.Clear; BlendTexture = null; (Vignette, SmoothEdges) = (0.3f, true); }
}
