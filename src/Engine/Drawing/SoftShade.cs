namespace Nerrin.Engine;

/// <summary>
/// Casts the soft shade of a scene's scenery, which was baked into a texture, onto the ground drawn by this object and those below it. With shadows
/// on, it dims only the light of the sky. With shadows off, it also dims some of the sun's, so that things still look as if they stood on the ground.
/// </summary>
public sealed class SoftShade : Component
{
    /// <summary>How much the deepest shade dims the light of the sky and of the sun, with and without shadows.</summary>
    static readonly Vector2 besideShadows = new(0.35f, 0), alone = new(0.55f, 0.42f);

    public Texture? Map;
    /// <summary>The side of the square that the texture covers, in metres. Its centre is the world's.</summary>
    public float Side = 1;

    public override void OnEnable()
    {
        foreach (var renderer in Object.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
        {
            if (renderer.Mesh == null) continue;
            var place = renderer.Transform.WorldMatrix;
            renderer.Mesh = renderer.Mesh.WithUv2(Array.ConvertAll(renderer.Mesh.Positions, corner =>
            {
                var at = Vector3.Transform(corner, place);
                return new Vector2(at.X, at.Z) / Side + new Vector2(0.5f);
            }));
            renderer.LightmapIndex = 0;
        }
        ShaderValues.Set("uShadeMap", Map);
    }

    public override void LateStep()
    {
        var taken = Lighting.WithShadows ? besideShadows : alone;
        ShaderValues.Set("uShade", new Vector4(1, taken.X, taken.Y, 0));
    }

    public override void OnDisable() => ShaderValues.Set("uShade", Vector4.Zero);
}
