namespace Nerrin.Engine;

// Effects on the whole image. Each is a component of the main camera, and works while it is enabled.

/// <summary>Blurs everything nearer or farther than the distance that the camera is focused on.</summary>
public sealed class DepthOfField : Component
{
    /// <summary>In metres: the distance from the camera to the centre of the sharp zone, and the depth of that zone.</summary>
    public float FocalPoint = 10, FocalSize = 4;
    /// <summary>The distance over which the blur grows to its full width, as a share of the focal distance.</summary>
    public float Smoothness = 0.5f;
    /// <summary>The full width of the blur, in hundredths of the image's height.</summary>
    public float MaxBlurSpread = 1.75f;
}

/// <summary>Blurs the whole picture.</summary>
public sealed class Blur : Component
{
    /// <summary>The width of the blur, in hundredths of the image's height.</summary>
    public float Spread = 2;
}

/// <summary>Blurs the image outwards from its centre. The strength ranges from 0 to about 0.3.</summary>
public sealed class RadialBlur : Component
{
    public float Strength = 0.1f;
}

/// <summary>Makes everything brighter than the threshold glow.</summary>
public sealed class Bloom : Component
{
    public float Threshold = 0.8f, Intensity = 1;
}

/// <summary>Mist in the colour of the haze. It is thickest at height 0 and below, and ends at <see cref="Height"/>. Drawing it takes hardly any time.</summary>
public sealed class HeightFog : Component
{
    public float Height = 1;
    /// <summary>How thick the mist is, from 0 to 1.</summary>
    public float HeightDensity;
}

/// <summary>
/// Draws a dark line around things that are in front of others. Light has none: neither what is transparent, nor what is drawn as <see cref="Queues.Light"/>.
/// </summary>
public sealed class EdgeDetection : Component;

/// <summary>Smooths edges. If this is disabled, edges are hard even for a player who has chosen <see cref="ScreenEffects.SmoothEdges"/>.</summary>
public sealed class Antialiasing : Component;

/// <summary>Passes the main camera's effects to the shader that draws the finished image.</summary>
static class CameraEffects
{
    static Material? outline;

    public static bool Wanted => Working<DepthOfField>() != null || Working<Bloom>() != null || Working<EdgeDetection>() != null
        || Working<Blur>() != null || Working<RadialBlur>() != null;

    static T? Working<T>() where T : Component => Camera.Main?.GetComponent<T>() is { Enabled: true } effect ? effect : null;

    /// <summary>Draws the outlines of all solid things that the camera has drawn into the picture. What is drawn later lies over them.</summary>
    public static void Outline(Camera camera)
    {
        if (camera != Camera.Main || camera.Target != null || Working<EdgeDetection>() == null || RenderTexture.Current is not { } picture) return;
        outline ??= new Material("Outline");
        outline.Set("_DepthRange", new Vector4(camera.Near, camera.Far, 0, 0));
        picture.DetachDepth();
        ScreenPass.Draw(outline, picture.Depth);
        picture.AttachDepth();
    }

    public static void Publish(Material composite, RenderTexture picture)
    {
        if (Camera.Main is not { } camera) return;
        composite.Set("_DepthTex", picture.Depth);
        composite.Set("_DepthRange", new Vector4(camera.Near, camera.Far, 0, 0));
        var focus = Working<DepthOfField>() is { } d ? new Vector4(d.FocalPoint, d.FocalSize, d.Smoothness, d.MaxBlurSpread) : Vector4.Zero;
        // Blurring the whole image is a depth of field with its focus at the camera itself.
        composite.Set("_Focus", Working<Blur>() is { } all ? new Vector4(0, 0, 0, all.Spread) : focus);
        if (Working<RadialBlur>() is { } smear) composite.Set("_Blur", smear.Strength);
        composite.Set("_Bloom", Working<Bloom>() is { } b ? new Vector4(b.Threshold, b.Intensity, 0, 0) : Vector4.Zero);
        if (camera.GetComponent<Antialiasing>() is { Enabled: false }) composite.Set("_SmoothEdges", 0);
    }
}
