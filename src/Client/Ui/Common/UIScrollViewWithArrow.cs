/// <summary>A scroll view whose arrows tell that there is more above or below.</summary>
public class UIScrollViewWithArrow : ScrollView
{
    /// <summary>Less than this beyond the edge is not worth an arrow.</summary>
    public static float SHOW_ARROW_OFFSET_MIN = 20;

    /// <summary>Only what lies below its children counts; none: all of the content.</summary>
    public Transform? boundRoot;
    public SceneObject? upArrow, downArrow;
    (Vector2 Min, Vector2 Max) kept;

    public override (Vector2 Min, Vector2 Max) Bounds
    {
        get
        {
            if (boundRoot == null) return base.Bounds;
            if (!BoundsStale || Moving is not { } content) return kept;
            BoundsStale = false;
            return kept = WidgetBounds.CalculateRelativeWidgetBoundsOnesChild(content, boundRoot, considerInactive: false);
        }
    }

    public override void UpdateScrollbars(bool recalculateBounds)
    {
        base.UpdateScrollbars(recalculateBounds);
        if (GetComponent<Panel>() is not { } panel || Moving is not { } content) return;
        // The view's edges, measured from the content's origin as the bounds are.
        var middle = panel.ClipRegion.Y - content.LocalPosition.Y;
        var half = panel.ClipRegion.W / 2;
        upArrow?.SetActive(middle + half < Bounds.Max.Y - SHOW_ARROW_OFFSET_MIN);
        downArrow?.SetActive(middle - half > Bounds.Min.Y + SHOW_ARROW_OFFSET_MIN);
    }
}
