namespace Nerrin.Engine;

/// <summary>What is done to the finished picture of the world; the interface stays as it is. Costs nothing while everything is off.</summary>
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

    /// <summary>These must read the picture, so it has to be drawn aside first.</summary>
    internal static bool ReadPicture => Gray > 0 || RadialBlur > 0;

    internal static void Reset() { Gray = RadialBlur = BlendAmount = 0; Overlay = Color.Clear; BlendTexture = null; Vignette = 0.3f; }
}
