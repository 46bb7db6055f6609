namespace Nerrin.Engine;

/// <summary>The main light of a scene, with its sky and its haze. It shines in the direction that its object faces.</summary>
public sealed class Sunlight : Component
{
    public Color Color = Color.White;
    public float Intensity = 1;
    /// <summary>How dark shadows are, from 0 to 1.</summary>
    public float ShadowStrength = 1;
    /// <summary>How many metres around the centre of the view there are shadows.</summary>
    public float ShadowRadius = 22;

    /// <summary>The colour of the sky overhead. Towards the horizon it turns into the colour of the haze.</summary>
    public Color Sky = new(0.36f, 0.55f, 0.76f);
    /// <summary>A material with the shader "Sky", for a sky that needs more than these two colours.</summary>
    public Material? Skybox;
    /// <summary>The colour that things fade into, between <see cref="HazeStart"/> and <see cref="HazeEnd"/> metres from the camera.</summary>
    public Color Haze = new(0.93f, 0.83f, 0.69f);
    public float HazeStart = 30, HazeEnd = 140, HazeStrength = 0.7f;

    /// <summary>Applies the light at once, so that anything that starts with the scene already finds its haze, not the previous scene's.</summary>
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
