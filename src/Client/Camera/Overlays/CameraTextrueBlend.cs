namespace Mox.Effect;

/// <summary>Blends a picture over the world, using the picture's alpha, as long as this component is enabled.</summary>
public sealed class CameraTextrueBlend : Component
{
    public Texture? blendTexture;

    public override void OnEnable() => (ScreenEffects.BlendTexture, ScreenEffects.BlendAmount) = (blendTexture, 1);
    public override void OnDisable() => (ScreenEffects.BlendTexture, ScreenEffects.BlendAmount) = (null, 0);
}
