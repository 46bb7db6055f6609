namespace Mox.Manager;

/// <summary>
/// Limits how far the player can pan the view in this scene, so that its middle stays where there is something to see. Replaces the usual bounds.
/// </summary>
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

    /// <param name="offset">The way from the point that the camera looks at to the camera.</param>
    internal Vector3 Hold(Vector3 eye, Vector3 offset) => eye with
    {
        X = Math.Clamp(eye.X, Min.X + offset.X, Max.X + offset.X),
        Z = Math.Clamp(eye.Z, Min.Y + offset.Z, Max.Y + offset.Z),
    };
}
