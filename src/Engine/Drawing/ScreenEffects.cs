namespace Nerrin.Engine;

/// <summary>Effects on the finished image of the world. They don't affect the interface.</summary>
public static class ScreenEffects
{
    const float UsualVignette = 0.3f;

    /// <summary>How grey the image is: at 0 it has all its colours, at 1 none.</summary>
    public static float Gray { get; set; }
    /// <summary>A colour laid over the image, as strongly as its alpha says.</summary>
    public static Color Overlay { get; set; }
    /// <summary>Blurs the image outwards from its centre, from 0 to about 0.3.</summary>
    public static float RadialBlur { get; set; }
    public static Texture? BlendTexture { get; set; }
    public static float BlendAmount { get; set; }
    /// <summary>How dark the corners of the image are.</summary>
    public static float Vignette { get; set; } = UsualVignette;

    /// <summary>Whether edges are smoothed, as the player has chosen. The corners are dark only if they are.</summary>
    public static bool SmoothEdges { get; set; } = true;

    /// <summary>
    /// Whether the machine is fast enough for such effects. Without a graphics card they would take up half of each frame, but that doesn't matter
    /// when a test controls the time.
    /// </summary>
    public static bool HasTime => !Gpu.DrawsInSoftware || Clock.IsDriven;

    static bool Polished => SmoothEdges && HasTime;

    internal static bool Wanted => Polished || Gray > 0 || RadialBlur > 0 || Overlay.A > 0 || BlendAmount > 0;

    /// <summary>The material that draws the finished image, with its current values.</summary>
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
