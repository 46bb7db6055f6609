namespace Nerrin.Engine;

/// <summary>Effects on the finished picture of the world. The interface isn't changed.</summary>
public static class ScreenEffects
{
    const float UsualVignette = 0.3f;

    /// <summary>How grey the picture is: 0 has all its colours, 1 none.</summary>
    public static float Gray { get; set; }
    /// <summary>A colour that covers the picture as far as its alpha says.</summary>
    public static Color Overlay { get; set; }
    /// <summary>Blurs the picture away from its middle, from 0 to about 0.3.</summary>
    public static float RadialBlur { get; set; }
    public static Texture? BlendTexture { get; set; }
    public static float BlendAmount { get; set; }
    /// <summary>How dark the corners of the picture are.</summary>
    public static float Vignette { get; set; } = UsualVignette;

    /// <summary>Whether edges are smoothed, as the player has chosen. Only then are the corners dark, too.</summary>
    public static bool SmoothEdges { get; set; } = true;

    /// <summary>
    /// Whether the machine is fast enough for such effects. Without a graphics card they would take half of each frame; but when a test sets the
    /// time, that doesn't matter.
    /// </summary>
    public static bool HasTime => !Gpu.DrawsInSoftware || Clock.IsDriven;

    static bool Polished => SmoothEdges && HasTime;

    internal static bool Wanted => Polished || Gray > 0 || RadialBlur > 0 || Overlay.A > 0 || BlendAmount > 0;

    /// <summary>The material that draws the finished picture, with the values of this moment.</summary>
    internal static Material Material
    {
        get
        {
            field ??= new Material("Composite");
            field.Set("_SmoothEdges", Polished ? 1 : 0);
            field.Set("_Vignette", Polished ? Vignette : 0);
            field.Set("_LuminosityAmount", Gray);
            field.Set("_Blur", RadialBlur);
            field.Set("_Overlay", Overlay);
            field.Set("_BlendAmount", BlendTexture == null ? 0 : BlendAmount);
            field.Set("_BlendTexture", BlendTexture);
            return field;
        }
    }

    internal static void Reset()
    {
        Gray = RadialBlur = BlendAmount = 0;
        Overlay = Color.Clear;
        BlendTexture = null;
        Vignette = UsualVignette;
        SmoothEdges = true;
    }
}
