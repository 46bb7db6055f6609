namespace Nerrin.Engine;

/// <summary>What is done to the finished picture of the world; the interface stays as it is.</summary>
public static class ScreenEffects
{
    const float UsualVignette = 0.3f;

    /// <summary>0 colour, 1 grey.</summary>
    public static float Gray { get; set; }
    /// <summary>Laid over the picture by its alpha.</summary>
    public static Color Overlay { get; set; }
    /// <summary>0 to about 0.3: smears away from the middle.</summary>
    public static float RadialBlur { get; set; }
    public static Texture? BlendTexture { get; set; }
    public static float BlendAmount { get; set; }
    /// <summary>Darker corners.</summary>
    public static float Vignette { get; set; } = UsualVignette;

    /// <summary>The player's choice. The dark corners come and go with them.</summary>
    public static bool SmoothEdges { get; set; } = true;

    /// <summary>False without a graphics card, where a pass over the picture takes half of the frame; but a play on the turned clock has the time.</summary>
    public static bool HasTime => !Gpu.DrawsInSoftware || Clock.IsDriven;

    static bool Polished => SmoothEdges && HasTime;

    internal static bool Wanted => Polished || Gray > 0 || RadialBlur > 0 || Overlay.A > 0 || BlendAmount > 0;

    /// <summary>The composite shader with the values of this moment.</summary>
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
