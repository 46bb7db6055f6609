namespace Nerrin.Engine;

/// <summary>Gives the camera of its object a square picture, into which the camera draws.</summary>
public sealed class CameraPicture : Component
{
    public int Pixels = 128;

    RenderTexture? picture;

    public override void Awake() => GetComponent<Camera>()?.Target = picture = new RenderTexture(Pixels, Pixels, Name) { Shrinks = true };
    public override void OnDestroy() => picture?.Release();
}
