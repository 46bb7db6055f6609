namespace Nerrin.Engine;

/// <summary>A group of widgets that are drawn together, fade together and may be cut off at a rectangle.</summary>
public sealed class Panel : Component
{
    public float Alpha = 1;
    /// <summary>Draws the panel this many times larger, while it opens or closes. Layouts and touches ignore that: a button can be pressed where it will rest.</summary>
    [NotData] public float Swell = 1;
    /// <summary>The object that keeps its place while the panel is drawn larger; null for the panel's origin.</summary>
    [NotData] public Transform? Fulcrum;
    /// <summary>Whether the panel is closing. It is still drawn then, but can't be touched.</summary>
    [NotData] public bool Leaving;
    /// <summary>Panels with a higher depth lie over others, whatever the depths of their widgets.</summary>
    public int Depth;

    /// <summary>The render queue for things that aren't widgets, such as effects, but are sorted with the panel.</summary>
    public int StartingRenderQueue = 3000;

    /// <summary>
    /// Whether this panel only cuts off its content at the edge of the widget beside it. The content is then drawn as a part of the panel above.
    /// </summary>
    public bool Nested;

    public bool Clips;
    /// <summary>The rectangle outside of which the content is cut off: centre x and y, width and height, in the panel's own space.</summary>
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

    /// <summary>Draws the panel once more, and what lies in front of it, for <see cref="Canvas.DrawingOnTop"/>.</summary>
    public void DrawAgain() => WidgetTree.Paint(this);

    /// <summary>Places the panel's stretched widgets again.</summary>
    public void ResetAnchors()
    {
        foreach (var widget in Object.GetComponentsInChildren<Widget>(includeInactive: true)) widget.ResetAnchors();
    }
}
