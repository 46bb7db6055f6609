namespace Nerrin.Engine;

/// <summary>The light of the current scene. The game sets it, and all shaders use it.</summary>
public static class Lighting
{
    /// <summary>The direction in which the main light shines.</summary>
    public static Vector3 Direction { get; set; }
    public static Color Color { get; set; }
    public static float Intensity { get; set; }

    /// <summary>The light that comes from all directions. Setting it also sets <see cref="AmbientGround"/>, a warmer colour for surfaces that face down.</summary>
    public static Color Ambient { get; set { field = value; AmbientGround = value * new Color(1.0f, 0.84f, 0.74f); } }
    public static Color AmbientGround { get; set; }

    /// <summary>The material of the sky, with the shader "Sky"; null for the plain one.</summary>
    public static Material? Skybox { get; set; }
    public static Color SkyTop { get; set; }
    /// <summary>The colour of the sky at the horizon. Distant things fade into it.</summary>
    public static Color SkyHorizon { get; set; }

    /// <summary>The distances from the camera, in metres, at which things begin to fade and are fully faded; and how strongly they fade, from 0.</summary>
    public static float FogStart { get; set; }
    public static float FogEnd { get; set; }
    public static float FogStrength { get; set; }

    /// <summary>How dark shadows are. At 0 there are none, which saves the time for calculating them.</summary>
    public static float ShadowStrength { get; set; }
    /// <summary>How many metres around the centre of the view there are shadows.</summary>
    public static float ShadowRadius { get; set; }
    /// <summary>The centre of the area with shadows, such as the hero; null for the point that the main camera is looking at.</summary>
    public static Vector3? ShadowCenter { get; set; }

    /// <summary>Whether the player wants to see shadows and haze at all, whatever the scene has.</summary>
    public static bool WithShadows { get; set; }
    public static bool WithFog { get; set; }

    static Lighting() => Reset();

    /// <summary>Sets the light of a warm afternoon.</summary>
    public static void Reset()
    {
        Direction = Vector3.Normalize(new Vector3(-0.52f, -0.78f, 0.42f));
        Color = new Color(1f, 0.87f, 0.64f);
        Intensity = 0.85f;
        Ambient = new Color(0.50f, 0.54f, 0.62f);
        Skybox = null;
        SkyTop = new Color(0.36f, 0.55f, 0.76f);
        SkyHorizon = new Color(0.93f, 0.83f, 0.69f);
        (FogStart, FogEnd, FogStrength) = (30, 140, 0.7f);
        (ShadowStrength, ShadowRadius, ShadowCenter) = (0.72f, 22, null);
        WithShadows = WithFog = true;
    }

    internal static void Publish()
    {
        ShaderValues.Set("uSunDirection", new Vector4(Vector3.Normalize(Direction), 0));
        ShaderValues.Set("uSunColor", Color * Intensity);
        ShaderValues.Set("uAmbientSky", Ambient);
        ShaderValues.Set("uAmbientGround", AmbientGround);
        ShaderValues.Set("uFog", new Vector4(FogStart, 1 / Math.Max(0.01f, FogEnd - FogStart), WithFog ? FogStrength : 0, 0));
        var mist = Camera.Main?.GetComponent<HeightFog>();
        ShaderValues.Set("uMist", mist is { Enabled: true } ? new Vector4(1 / Math.Max(0.01f, mist.Height), mist.HeightDensity, 0, 0) : Vector4.Zero);
        ShaderValues.Set("uSkyTop", SkyTop);
        ShaderValues.Set("uSkyHorizon", SkyHorizon);
    }
}
