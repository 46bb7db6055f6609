namespace Nerrin.Engine;

/// <summary>
/// Converts points on the screen and in the world to the interface's own units, and back. This works for every window shape and every scale of the
/// panels above, so use it for anything that is placed at a finger or over something in the world.
/// </summary>
public static class PanelSpace
{
    /// <summary>Converts pixels from the lower left to a point in an object's own space, which is that of its children.</summary>
    public static Vector3 OfScreen(Transform space, Vector2 pixels) =>
        UIRoot.Of(space.Object) is { } root ? space.ToLocal(root.FromPixels(pixels)) with { Z = 0 } : Vector3.Zero;

    /// <summary>Converts a point in the world, as the camera sees it, to a point in an object's own space.</summary>
    public static Vector3 OfWorld(Transform space, Camera eye, Vector3 place) => OfScreen(space, eye.WorldToScreen(place).AsVector2());

    /// <summary>Converts a point in an object's own space to pixels.</summary>
    public static Vector2 ToScreen(Transform space, Vector2 point) => UIRoot.Of(space.Object)?.ToPixels(space.ToWorld(new Vector3(point, 0))) ?? Vector2.Zero;
}
