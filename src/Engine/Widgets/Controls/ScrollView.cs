namespace Nerrin.Engine;

/// <summary>
/// Scrolls everything below its panel within the panel's clip region: by dragging or with the wheel. When let go, it glides on for a while. The
/// content is the panel's first child, or the object named.
/// </summary>
public class ScrollView : Component, ILaysOut
{
    /// <summary>How far one notch of the wheel scrolls, in UI units, and the speed below which gliding ends, in units a second.</summary>
    const float WheelStep = 60, LeastSpeed = 5;
    /// <summary>How fast gliding slows down while the content fills the view, and while it is past its end; and how fast the content then springs back.</summary>
    const float Friction = 5, FrictionBeyond = 20, Spring = 14;

    const int LeastThumb = 28;
    /// <summary>A finger this close to the right edge grabs the bar instead of the content.</summary>
    const float BarWidth = 14;

    Vector2 speed;
    /// <summary>The upper edge of the view when it was last laid out.</summary>
    float? top;
    (Vector2 Min, Vector2 Max) bounds;
    Touch? finger;
    /// <summary>How far the content moves for each unit of the finger's movement. It moves the other way if the finger holds the bar.</summary>
    float pull;
    bool placed, showingBars;
    protected bool BoundsStale = true;

    public Transform? Content;
    public bool Horizontal, Vertical = true;
    /// <summary>Bars that show how far the view is scrolled. If one is a slider, it also scrolls the view.</summary>
    public ProgressBar? HorizontalBar, VerticalBar;
    /// <summary>A mark at the right edge that shows which part of the content is visible. It is hidden while everything is.</summary>
    public Widget? Thumb;
    /// <summary>Whether the content can be dragged only if it doesn't fit in the view.</summary>
    public bool OnlyIfNeeded = true;

    /// <summary>Called each time the content has moved.</summary>
    [NotData] public Action<ScrollView>? onClipMove;

    protected Transform? Moving => Content ?? (Transform.ChildCount > 0 ? Transform.GetChild(0) : null);

    /// <summary>
    /// The rectangle around all widgets of the content, in the content's own space. It is cached until <see cref="InvalidateBounds"/>. Content that
    /// stretches across the view's width gives its own size.
    /// </summary>
    public virtual (Vector2 Min, Vector2 Max) Bounds
    {
        get
        {
            if (Content?.Object.GetComponent<Widget>() is { Stretch: Stretch.Width } sheet) return sheet.Rectangle;
            if (!BoundsStale || Moving is not { } content) return bounds;
            BoundsStale = false;
            return bounds = WidgetBounds.Of(content.Object, content);
        }
    }

    /// <summary>Call this when the size of the content may have changed. Grids and tables do so after their layout.</summary>
    public void InvalidateBounds() => BoundsStale = true;

    protected (Vector2 Min, Vector2 Max) View => GetComponent<Panel>()?.ClipRectangle ?? Bounds;

    /// <summary>The content's position when its upper left corner is visible.</summary>
    Vector2 Home => new(View.Min.X - Bounds.Min.X, View.Max.Y - Bounds.Max.Y);

    /// <summary>How far the content can move from <see cref="Home"/>: to the left and up.</summary>
    Vector2 Travel => Vector2.Max(Vector2.Zero, Bounds.Max - Bounds.Min - (View.Max - View.Min)) * new Vector2(-1, 1);

    Vector2 At => Moving?.LocalPosition.AsVector2() ?? default;
    Vector2 Axes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    /// <summary>How far the content has to move to fill the view again; zero if it does already.</summary>
    Vector2 Beyond
    {
        get
        {
            var (home, end) = (Home, Home + Travel);
            return (Vector2.Clamp(At, Vector2.Min(home, end), Vector2.Max(home, end)) - At) * Axes;
        }
    }

    public override void Start()
    {
        HorizontalBar?.onChange += share => FollowBar(share, Vector2.UnitX);
        VerticalBar?.onChange += share => FollowBar(share, Vector2.UnitY);
    }

    /// <summary>Scrolls to the upper left end of the content.</summary>
    public void ResetPosition()
    {
        placed = true;
        speed = Vector2.Zero;
        InvalidateBounds();
        MoveRelative(Home - At);
        UpdateScrollbars(false);
    }

    /// <summary>Scrolls to the current lower end of the content, for example to the newest line of a chat.</summary>
    public void ScrollToEnd()
    {
        Layouts.Settle(Object);
        ResetPosition();
        MoveRelative(Travel);
    }

    /// <summary>Whether the lower end of the content is visible.</summary>
    public bool IsAtEnd => At.Y >= Home.Y + Travel.Y - 1;

    /// <summary>Moves the content back into the view at once, without springing. For content that has shrunk.</summary>
    public void KeepInBounds() => MoveRelative(Beyond);

    public void LayOut()
    {
        var (min, max) = View;
        // When the height of the view changes, the first line stays first.
        if (GetComponent<Panel>() is { Nested: true })
        {
            if (top == null) ResetPosition();
            else MoveRelative(new Vector2(0, max.Y - top.Value));
            top = max.Y;
        }
        if (Thumb == null) return;
        var (height, travel) = (max.Y - min.Y, Travel.Y);
        Thumb.Enabled = travel >= 1;
        if (!Thumb.Enabled) return;
        Thumb.Height = Math.Max(LeastThumb, (int)(height * height / (height + travel)));
        Thumb.Margins.W = (height - Thumb.Height) * Math.Clamp((At.Y - Home.Y) / travel, 0, 1);
    }

    public void Scroll(float notches)
    {
        speed = Vector2.Zero;
        InvalidateBounds();
        MoveRelative(Vertical ? new Vector2(0, -notches * WheelStep) : new Vector2(notches * WheelStep, 0));
        MoveRelative(Beyond);
    }

    public void MoveRelative(Vector2 by)
    {
        by *= Axes;
        if (Moving is not { } content || by == Vector2.Zero) return;
        content.LocalPosition += new Vector3(by, 0);
        UpdateScrollbars(false);
        onClipMove?.Invoke(this);
    }

    /// <summary>Whether the view now follows the touch. It does if the touch moves in a direction that the view can scroll in.</summary>
    internal bool Takes(Touch touch)
    {
        InvalidateBounds();
        var way = Vector2.Abs(touch.Position - touch.Start);
        var axis = way.X >= way.Y ? Vector2.UnitX : Vector2.UnitY;
        if (axis * Axes == Vector2.Zero || OnlyIfNeeded && axis * Travel == Vector2.Zero) return false;
        finger = touch;
        var (min, max) = View;
        var holdsBar = Thumb is { Enabled: true } && PanelSpace.OfScreen(Transform, touch.Start).X > max.X - BarWidth;
        pull = holdsBar ? -Travel.Y / (max.Y - min.Y - Thumb!.Height) : 1;
        return true;
    }

    public override void LateStep()
    {
        // The content is positioned here and no earlier, since the grids and tables in it lay out their cells when they start.
        if (!placed) ResetPosition();
        if (finger is { Phase: not TouchPhase.End }) Drag(finger.Delta);
        else Glide();
    }

    void Drag(Vector2 pixels)
    {
        var by = pull * (PanelSpace.OfScreen(Transform, pixels) - PanelSpace.OfScreen(Transform, Vector2.Zero)).AsVector2();
        // Past its end, the content moves only half as far as the finger.
        var beyond = Beyond;
        if (beyond.X * by.X < 0) by.X /= 2;
        if (beyond.Y * by.Y < 0) by.Y /= 2;
        MoveRelative(by);
        speed = pull == 1 ? Vector2.Lerp(speed, by / Math.Max(Clock.UnscaledDelta, 0.001f), 0.5f) : Vector2.Zero;
    }

    void Glide()
    {
        finger = null;
        if (speed.Length() < LeastSpeed) speed = Vector2.Zero;
        var back = Beyond;
        var seconds = Math.Min(Clock.UnscaledDelta, 0.05f);
        speed *= MathF.Exp(-seconds * (back == Vector2.Zero ? Friction : FrictionBeyond));
        // The last half unit is covered at once, since the content would otherwise never get there.
        MoveRelative(speed * seconds + (back.Length() < 0.5f ? back : back * seconds * Spring));
    }

    public virtual void UpdateScrollbars(bool recalculateBounds)
    {
        if (recalculateBounds) InvalidateBounds();
        var share = (At - Home) * new Vector2(-1, 1) / Vector2.Max(Vector2.One, Vector2.Abs(Travel));
        showingBars = true;
        HorizontalBar?.Value = share.X;
        VerticalBar?.Value = share.Y;
        showingBars = false;
    }

    void FollowBar(float share, Vector2 axis)
    {
        if (showingBars) return;
        speed = Vector2.Zero;
        MoveRelative((Home + Travel * share - At) * axis);
    }
}
