namespace Nerrin.Engine;

/// <summary>Lets the player drag a part of the interface to another place, by this object.</summary>
public sealed class DragObject : Component, IHoldsDrag
{
    /// <summary>What moves; without it, this object.</summary>
    public Transform? Target;

    public void OnDrag(Vector2 pixels)
    {
        var moved = Target.OrNull() ?? Transform;
        if (moved.Parent is { } space) moved.LocalPosition += PanelSpace.OfScreen(space, pixels) - PanelSpace.OfScreen(space, Vector2.Zero);
    }
}
