namespace Nerrin.Engine;

/// <summary>
/// The one way from the screen and the world into the interface's own units, and back: right in a window of any shape, and whatever
/// the size of the panels above. Whoever places or measures by a finger, or over a thing, asks here.
/// </summary>
public static class PanelSpace
{
    /// <summary>Pixels from the lower left, as they lie in an object's own space: that of its children.</summary>
    public static Vector3 OfScreen(Transform space, Vector2 pixels) =>
        UIRoot.Of(space.Object) is { } root ? space.ToLocal(root.FromPixels(pixels)) with { Z = 0 } : Vector3.Zero;

    /// <summary>A point of the world, as the camera sees it.</summary>
    public static Vector3 OfWorld(Transform space, Camera eye, Vector3 place) => OfScreen(space, eye.WorldToScreen(place).AsVector2());

    /// <summary>A point in an object's own space to pixels.</summary>
    public static Vector2 ToScreen(Transform space, Vector2 point) => UIRoot.Of(space.Object)?.ToPixels(space.ToWorld(new Vector3(point, 0))) ?? Vector2.Zero;
}
