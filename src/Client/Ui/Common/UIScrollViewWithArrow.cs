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
            return kept = WidgetBounds.Of(boundRoot.Object, content);
        }
    }

    public override void UpdateScrollbars(bool recalculateBounds)
    {
        base.UpdateScrollbars(recalculateBounds);
        if (GetComponent<Panel>() is not { } panel || Moving is not { } content) return;
        var (view, at) = (panel.ClipRegion, content.LocalPosition.Y);
        upArrow?.SetActive(view.Y + view.W / 2 < at + Bounds.Max.Y - SHOW_ARROW_OFFSET_MIN);
        downArrow?.SetActive(view.Y - view.W / 2 > at + Bounds.Min.Y + SHOW_ARROW_OFFSET_MIN);
    }
}
