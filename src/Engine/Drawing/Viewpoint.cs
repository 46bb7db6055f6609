namespace Nerrin.Engine;

/// <summary>Keeps the main camera at its object, for a scene that the player only looks at.</summary>
public sealed class Viewpoint : Component
{
    public float FieldOfView = 35, Far = 300;
    /// <summary>Whether the camera also follows each turn of the object, as in a film. Otherwise the player may look around a little.</summary>
    public bool Turns;

    Camera? aimed;

    public override void OnEnable() => aimed = null;

    public override void LateStep()
    {
        if (Camera.Main is not { } camera) return;
        camera.Transform.Position = Transform.Position;
        if (Turns || aimed != camera) camera.Transform.Rotation = Transform.Rotation;
        aimed = camera;
        camera.FieldOfView = FieldOfView;
        camera.Far = Far;
    }
}
