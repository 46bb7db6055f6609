namespace Nerrin.Engine;

/// <summary>A flickering light that shines all around its object. It takes the shaders' first point light, so a scene has one at most.</summary>
public sealed class Firelight : Component
{
    public Color Color = Color.White;
    public float Intensity = 1;
    /// <summary>Metres at which half of the light is left.</summary>
    public float Reach = 2;
    /// <summary>By what part of itself the light wavers.</summary>
    public float Flicker = 0.08f;

    public override void LateStep()
    {
        // Two waves that seldom meet, so that the eye finds no beat.
        var waver = (float)(Math.Sin(Clock.Time * 7.3) + Math.Sin(Clock.Time * 11.9)) / 2;
        var at = Transform.Position;
        ShaderValues.Set("Jq_PointColor0", Color * (Intensity * (1 + Flicker * waver)));
        ShaderValues.Set("Jq_LightPosX", at.X);
        ShaderValues.Set("Jq_LightPosY", at.Y);
        ShaderValues.Set("Jq_LightPosZ", at.Z);
        ShaderValues.Set("Jq_4LightAtten", 1 / (Reach * Reach));
        ShaderValues.Set("Jq_LightCount", 1);
    }

    public override void OnDisable() => ShaderValues.Set("Jq_LightCount", 0);
}
