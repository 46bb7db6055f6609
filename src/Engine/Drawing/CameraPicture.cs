namespace Nerrin.Engine;

/// <summary>Gives the camera on its object a square texture to draw into.</summary>
public sealed class CameraPicture : Component
{
    public int Pixels = 128;

    RenderTexture? picture;

    public override void Awake() => GetComponent<Camera>()?.Target = picture = new RenderTexture(Pixels, Pixels, Name) { Shrinks = true };
    public override void OnDestroy() => picture?.Release();
}
