/// <summary>A scroll view with arrows, which show that there is more content above or below.</summary>
public class UIScrollViewWithArrow : ScrollView
{
    /// <summary>If less than this sticks out beyond the edge, no arrow is shown.</summary>
    public static float SHOW_ARROW_OFFSET_MIN = 20;

    /// <summary>If this is set, only the widgets below this object count as content.</summary>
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
        ShowArrows();
    }

    /// <summary>Runs in every frame, since the content may have grown as well as moved.</summary>
    public override void LateStep()
    {
        base.LateStep();
        ShowArrows();
    }

    void ShowArrows()
    {
        if (Moving is not { } content) return;
        // The upper and lower edge of the view, relative to the content, so that they can be compared with the content's bounds.
        var (low, high) = (View.Min.Y - content.LocalPosition.Y, View.Max.Y - content.LocalPosition.Y);
        upArrow?.SetActive(high < Bounds.Max.Y - SHOW_ARROW_OFFSET_MIN);
        downArrow?.SetActive(low > Bounds.Min.Y + SHOW_ARROW_OFFSET_MIN);
    }
}
