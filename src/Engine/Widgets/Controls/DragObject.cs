namespace Nerrin.Engine;

/// <summary>Lets the player move a part of the interface by dragging this object.</summary>
public sealed class DragObject : Component, IHoldsDrag
{
    /// <summary>The object that moves; null for this one.</summary>
    public Transform? Target;

    public void OnDrag(Vector2 pixels)
    {
        var moved = Target.OrNull() ?? Transform;
        if (moved.Parent is { } space) moved.LocalPosition += PanelSpace.OfScreen(space, pixels) - PanelSpace.OfScreen(space, Vector2.Zero);
    }
}
