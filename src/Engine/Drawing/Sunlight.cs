namespace Nerrin.Engine;

/// <summary>The main light of a scene and the air it shines through. It shines the way its object looks.</summary>
public sealed class Sunlight : Component
{
    public Color Color = Color.White;
    public float Intensity = 1;
    /// <summary>How much of the light a shadow takes away.</summary>
    public float ShadowStrength = 1;
    /// <summary>How far around the middle of the picture shadows fall.</summary>
    public float ShadowRadius = 22;

    /// <summary>Overhead; towards the horizon it turns into the haze.</summary>
    public Color Sky = new(0.36f, 0.55f, 0.76f);
    /// <summary>A material of the shader "Sky", for more than these two colours.</summary>
    public Material? Skybox;
    /// <summary>What distance fades into, from <see cref="HazeStart"/> to <see cref="HazeEnd"/> metres before the camera.</summary>
    public Color Haze = new(0.93f, 0.83f, 0.69f);
    public float HazeStart = 30, HazeEnd = 140, HazeStrength = 0.7f;

    /// <summary>At once, so that what starts with the scene finds this haze and not that of the scene before.</summary>
    public override void OnEnable() => LateStep();

    public override void LateStep()
    {
        Lighting.Direction = Transform.Forward;
        Lighting.Color = Color;
        Lighting.Intensity = Intensity;
        Lighting.ShadowStrength = ShadowStrength;
        Lighting.ShadowRadius = ShadowRadius;
        Lighting.SkyTop = Sky;
        Lighting.Skybox = Skybox;
        Lighting.SkyHorizon = Haze;
        Lighting.FogStart = HazeStart;
        Lighting.FogEnd = HazeEnd;
        Lighting.FogStrength = HazeStrength;
    }
}
