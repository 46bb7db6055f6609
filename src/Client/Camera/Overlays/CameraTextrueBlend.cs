namespace Mox.Effect;

/// <summary>While enabled, a picture is blended into that of the world by its alpha.</summary>
public sealed class CameraTextrueBlend : Component
{
    public Texture? blendTexture;

    public override void OnEnable() => (ScreenEffects.BlendTexture, ScreenEffects.BlendAmount) = (blendTexture, 1);
    public override void OnDisable() => (ScreenEffects.BlendTexture, ScreenEffects.BlendAmount) = (null, 0);
}
