namespace Nerrin.Engine;

/// <summary>Keeps the main camera at its object, for a scene that the player only watches.</summary>
public sealed class Viewpoint : Component
{
    public float FieldOfView = 35, Far = 300;
    /// <summary>Whether the camera also follows the object's turns, as in a film. Otherwise the player can look around a little.</summary>
    public bool Turns;

    /// <summary>
    /// The camera that was last placed, and the viewpoint that placed it. If another one has, such as that of a film, the camera is left facing elsewhere.
    /// </summary>
    static (Viewpoint By, Camera Camera)? placed;

    /// <summary>By the time this viewpoint is enabled again, something else may have turned the camera.</summary>
    public override void OnDisable()
    {
        if (placed?.By == this) placed = null;
    }

    public override void LateStep()
    {
        if (Camera.Main is not { } camera) return;
        camera.Transform.Position = Transform.Position;
        if (Turns || placed != (this, camera)) camera.Transform.Rotation = Transform.Rotation;
        placed = (this, camera);
        camera.FieldOfView = FieldOfView;
        camera.Far = Far;
    }
}
