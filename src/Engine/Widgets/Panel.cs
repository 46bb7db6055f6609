namespace Nerrin.Engine;

/// <summary>A group of widgets that are drawn together, fade together and can be clipped to a rectangle.</summary>
public sealed class Panel : Component
{
    public float Alpha = 1;
    /// <summary>
    /// The factor by which the panel is enlarged while it opens or closes. Layouts and touches ignore this: a button can be pressed where it will end up.
    /// </summary>
    [NotData] public float Swell = 1;
    /// <summary>The object that stays in place while the panel is drawn larger; null for the panel's origin.</summary>
    [NotData] public Transform? Fulcrum;
    /// <summary>Whether the panel is closing. It is still drawn then, but can't be touched.</summary>
    [NotData] public bool Leaving;
    /// <summary>Panels with a higher depth cover others, whatever the depths of their widgets.</summary>
    public int Depth;

    /// <summary>The render queue for things that aren't widgets but are sorted with the panel, such as effects.</summary>
    public int StartingRenderQueue = 3000;

    /// <summary>Whether this panel only clips its contents to the widget beside it. The contents are then drawn as part of the panel above.</summary>
    public bool Nested;

    public bool Clips;
    /// <summary>The rectangle that the contents are clipped to: centre x and y, width and height, in the panel's own space.</summary>
    public Vector4 ClipRegion = new(0, 0, 100, 100);

    /// <summary>The clip region's lower left and upper right corner.</summary>
    internal (Vector2 Min, Vector2 Max) ClipRectangle
    {
        get
        {
            if (Nested && GetComponent<Widget>() is { } frame) return frame.Rectangle;
            Vector2 center = new(ClipRegion.X, ClipRegion.Y), half = new(ClipRegion.Z / 2, ClipRegion.W / 2);
            return (center - half, center + half);
        }
    }

    [NotData] public Vector2 ViewSize => Clips ? new Vector2(ClipRegion.Z, ClipRegion.W)
        : UIRoot.Of(this) is { } root ? new Vector2(root.ActiveWidth, root.ActiveHeight) : default;

    /// <summary>Draws the panel once more, and everything in front of it, for <see cref="Canvas.DrawingOnTop"/>.</summary>
    public void DrawAgain() => WidgetTree.Paint(this);

    /// <summary>Repositions the panel's stretched widgets.</summary>
    public void ResetAnchors()
    {
        foreach (var widget in Object.GetComponentsInChildren<Widget>(includeInactive: true)) widget.ResetAnchors();
    }
}
