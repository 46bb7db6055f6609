namespace Nerrin.Engine;

/// <summary>
/// Converts points of the screen and of the world into the interface's own units, and back. It is right for every shape of the window and every
/// scale of the panels above, so everything that is placed at a finger or over a thing in the world should use it.
/// </summary>
public static class PanelSpace
{
    /// <summary>Turns pixels from the lower left into a point of an object's own space, which is that of its children.</summary>
    public static Vector3 OfScreen(Transform space, Vector2 pixels) =>
        UIRoot.Of(space.Object) is { } root ? space.ToLocal(root.FromPixels(pixels)) with { Z = 0 } : Vector3.Zero;

    /// <summary>Turns a point of the world, as the camera sees it, into a point of an object's own space.</summary>
    public static Vector3 OfWorld(Transform space, Camera eye, Vector3 place) => OfScreen(space, eye.WorldToScreen(place).AsVector2());

    /// <summary>Turns a point of an object's own space into pixels.</summary>
    public static Vector2 ToScreen(Transform space, Vector2 point) => UIRoot.Of(space.Object)?.ToPixels(space.ToWorld(new Vector3(point, 0))) ?? Vector2.Zero;
}
