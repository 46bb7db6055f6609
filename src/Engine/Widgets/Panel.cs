namespace Nerrin.Engine;

/// <summary>A group of widgets that are drawn together, fade together and may be cut off at a rectangle.</summary>
public sealed class Panel : Component
{
    public float Alpha = 1;
    /// <summary>Draws the panel this many times larger, while it opens or closes. Layouts and touches ignore that: a button can be pressed where it will rest.</summary>
    [NotData] public float Swell = 1;
    /// <summary>The object that stays in its place while the panel is drawn larger; null: the panel's origin.</summary>
    [NotData] public Transform? Fulcrum;
    /// <summary>The panel is closing: it is still drawn, but takes no touches.</summary>
    [NotData] public bool Leaving;
    /// <summary>Higher panels lie over lower ones, whatever their widgets' depths.</summary>
    public int Depth;

    /// <summary>The render queue for things that are no widgets, such as effects, and are to be sorted with the panel.</summary>
    public int StartingRenderQueue = 3000;

    /// <summary>This panel only cuts its content off at the edge of the widget beside it; the content is drawn as part of the panel above.</summary>
    public bool Nested;

    public bool Clips;
    /// <summary>Centre x and y, width and height, in the panel's own space.</summary>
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

    /// <summary>Puts its widgets on the canvas once more; for <see cref="Canvas.DrawingOnTop"/>.</summary>
    public void DrawAgain() => WidgetTree.Paint(this);

    /// <summary>Places the stretched widgets below it again.</summary>
    public void ResetAnchors()
    {
        foreach (var widget in Object.GetComponentsInChildren<Widget>(includeInactive: true)) widget.ResetAnchors();
    }
}
