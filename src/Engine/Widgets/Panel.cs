namespace Nerrin.Engine;

/// <summary>A group of widgets that are drawn together, fade together and may be cut off at a rectangle.</summary>
public sealed class Panel : Component
{
    public float Alpha = 1;
    /// <summary>How much larger than it is it is drawn. Layouts and touches know nothing of it: a moving button is met where it will rest.</summary>
    [NotData] public float Swell = 1;
    /// <summary>What stays in its place meanwhile; none: its origin.</summary>
    [NotData] public Transform? Fulcrum;
    /// <summary>It is on its way out: drawn, but out of reach.</summary>
    [NotData] public bool Leaving;
    /// <summary>Higher panels lie over lower ones, whatever their widgets' depths.</summary>
    public int Depth;

    /// <summary>For what is no widget and must be sorted with the panel.</summary>
    public int StartingRenderQueue = 3000;

    /// <summary>It only cuts off, at the widget beside it; what it holds is drawn in turn with the panel above.</summary>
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
