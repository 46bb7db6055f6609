namespace Nerrin.Engine;

/// <summary>Keeps the main camera at its object, for a scene that the player only looks at.</summary>
public sealed class Viewpoint : Component
{
    public float FieldOfView = 35, Far = 300;

    Camera? aimed;

    public override void LateStep()
    {
        if (Camera.Main is not { } camera) return;
        camera.Transform.Position = Transform.Position;
        // The camera is turned only once, so that the player may look around a little.
        if (aimed != camera) camera.Transform.Rotation = Transform.Rotation;
        aimed = camera;
        camera.FieldOfView = FieldOfView;
        camera.Far = Far;
    }
}
