namespace Nerrin.Engine;

/// <summary>
/// Moves what is below its panel behind the panel's clip region: by dragging, with the wheel, and on for a while when let go.
/// The content is the panel's first child, or the object named.
/// </summary>
public class ScrollView : Component
{
    Vector2 speed, min, max;
    bool dragged;
    protected bool BoundsStale = true;

    public Transform? Content;
    public bool Horizontal, Vertical = true;
    /// <summary>Shows, and sets, how far the view has moved.</summary>
    public ProgressBar? HorizontalBar, VerticalBar;
    /// <summary>Short content stays where it is.</summary>
    public bool OnlyIfNeeded = true;

    /// <summary>Each time the content has moved.</summary>
    [NotData] public Action<ScrollView>? onClipMove;

    Panel? Panel => GetComponent<Panel>();
    protected Transform? Moving => Content ?? (Transform.ChildCount > 0 ? Transform.GetChild(0) : null);

    /// <summary>Around all widgets of the content, in the content's own space. Kept until <see cref="InvalidateBounds"/>.</summary>
    public virtual (Vector2 Min, Vector2 Max) Bounds
    {
        get
        {
            if (!BoundsStale || Moving is not { } content) return (min, max);
            BoundsStale = false;
            return (min, max) = WidgetBounds.Of(content.Object, content);
        }
    }

    public void InvalidateBounds() => BoundsStale = true;

    public override void Start() => ResetPosition();

    /// <summary>Back to the upper left end of the content.</summary>
    public void ResetPosition()
    {
        BoundsStale = true;
        speed = Vector2.Zero;
        if (Panel is not { } panel || Moving is not { } content) return;
        var (min, max) = Bounds;
        var r = panel.ClipRegion;
        var to = content.LocalPosition;
        if (Horizontal) to.X = r.X - r.Z / 2 - min.X;
        if (Vertical) to.Y = r.Y + r.W / 2 - max.Y;
        MoveTo(to);
    }

    internal bool Accepts(Touch touch)
    {
        var way = Vector2.Abs(touch.Position - touch.Start);
        return way.X >= way.Y ? Horizontal : Vertical;
    }

    internal void Drag(Touch touch)
    {
        if (UIRoot.Of(this) is not { } root) return;
        var by = touch.Delta / root.PixelsPerUnit / new Vector2(Transform.Scale.X, Transform.Scale.Y);
        dragged = true;
        // Beyond the ends the content follows half as far.
        var beyond = Beyond();
        if (beyond.X * by.X < 0) by.X /= 2;
        if (beyond.Y * by.Y < 0) by.Y /= 2;
        MoveRelative(by);
        speed = Vector2.Lerp(speed, by / Math.Max(Clock.UnscaledDelta, 0.001f), 0.5f);
    }

    internal void Release() => dragged = false;

    public void Scroll(float notches)
    {
        var by = Vertical ? new Vector2(0, -notches * 60) : new Vector2(notches * 60, 0);
        speed = Vector2.Zero;
        MoveRelative(by);
        MoveRelative(Beyond());
    }

    public void MoveRelative(Vector2 by)
    {
        if (Moving is not { } content) return;
        MoveTo(content.LocalPosition + new Vector3(Horizontal ? by.X : 0, Vertical ? by.Y : 0, 0));
    }

    void MoveTo(Vector3 to)
    {
        if (Moving is not { } content || content.LocalPosition == to) return;
        content.LocalPosition = to;
        UpdateScrollbars(false);
        onClipMove?.Invoke(this);
    }

    public override void LateStep()
    {
        if (dragged) return;
        var back = Beyond();
        if (speed.LengthSquared() < 25 && back == Vector2.Zero) { speed = Vector2.Zero; return; }
        var seconds = Math.Min(Clock.UnscaledDelta, 0.05f);
        speed *= MathF.Exp(-seconds * (back == Vector2.Zero ? 5 : 20));
        MoveRelative(speed * seconds + back * Math.Min(1, seconds * 14));
        if (back != Vector2.Zero && Beyond().LengthSquared() < 0.25f) MoveRelative(Beyond());
    }

    /// <summary>How the content must move to fill the view again; zero while it does.</summary>
    protected Vector2 Beyond()
    {
        if (Panel is not { } panel || Moving is not { } content) return Vector2.Zero;
        var (min, max) = Bounds;
        var r = panel.ClipRegion;
        var at = new Vector2(content.LocalPosition.X, content.LocalPosition.Y);
        return new Vector2(
            Horizontal ? Axis(at.X + min.X, at.X + max.X, r.X - r.Z / 2, r.X + r.Z / 2, toLow: true) : 0,
            Vertical ? Axis(at.Y + min.Y, at.Y + max.Y, r.Y - r.W / 2, r.Y + r.W / 2, toLow: false) : 0);

        static float Axis(float low, float high, float viewLow, float viewHigh, bool toLow)
        {
            if (high - low <= viewHigh - viewLow) return toLow ? viewLow - low : viewHigh - high;
            return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0;
        }
    }

    public virtual void UpdateScrollbars(bool recalculateBounds)
    {
        if (recalculateBounds) BoundsStale = true;
        if (Panel is not { } panel || Moving is not { } content) return;
        var (min, max) = Bounds;
        var r = panel.ClipRegion;
        if (HorizontalBar != null) HorizontalBar.Value = (r.X - r.Z / 2 - content.LocalPosition.X - min.X) / Math.Max(1, max.X - min.X - r.Z);
        if (VerticalBar != null) VerticalBar.Value = (content.LocalPosition.Y + max.Y - r.Y - r.W / 2) / Math.Max(1, max.Y - min.Y - r.W);
    }
}
