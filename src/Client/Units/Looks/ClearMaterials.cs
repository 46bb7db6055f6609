namespace Mox.Utils;

/// <summary>Makes materials transparent, by the alpha of their colour.</summary>
static class TransparentMaterials
{
    const float SourceAlpha = 5, RestOfAlpha = 10;

    public static bool Suits(Material material) =>
        material.Shader.Contains(ShaderConstants.DiffuseHero, StringComparison.Ordinal)
        || material.Shader.Contains(ShaderConstants.DeadUnitDiffuse, StringComparison.Ordinal);

    public static Material Make(Material material)
    {
        material.Set("_SrcBlend", SourceAlpha);
        material.Set("_DstBlend", RestOfAlpha);
        material.Set("_ZWrite", 0);
        material.Set("_Mode", ShaderConstants.BlendMode_Transparent);
        material.EnableKeyword(ShaderConstants.KEYWORD_ALPHABLEND_ON);
        material.Queue = ShaderConstants.RenderQueue_Transparent;
        // A material without a colour is drawn white. It needs a colour now, since its alpha will be lowered.
        if (!material.Has("_Color")) material.Color = Color.White;
        return material;
    }
}
