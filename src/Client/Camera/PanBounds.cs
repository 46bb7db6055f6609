namespace Mox.Manager;

/// <summary>Limits how far the player can pan the view in this scene, so that there is always something to see in the middle. Replaces the usual bounds.</summary>
public sealed class PanBounds : Component
{
    /// <summary>Two opposite corners of the area, as x and z on the ground.</summary>
    public Vector2 Min, Max;

    internal static PanBounds? OfScene { get; private set; }

    public override void OnEnable() => OfScene = this;

    public override void OnDisable()
    {
        if (OfScene == this) OfScene = null;
    }

    /// <param name="offset">The offset of the camera from the point that it looks at.</param>
    internal Vector3 Hold(Vector3 eye, Vector3 offset) => eye with
    {
        X = Math.Clamp(eye.X, Min.X + offset.X, Max.X + offset.X),
        Z = Math.Clamp(eye.Z, Min.Y + offset.Z, Max.Y + offset.Z),
    };
}
