namespace Mox.GUI.Common;

/// <summary>A stick for one finger. The thumb follows the finger within a circle, and while the stick is pushed, it reports its direction in every frame.</summary>
public sealed class SimpleJoyStick : Component, IHoldsDrag
{
    public delegate bool IgnorePressDelegate();

    const int NoFinger = int.MinValue;
    const float HiddenAlpha = 0.01f;

    /// <summary>How far the thumb can be moved from the centre.</summary>
    public float moveRaius = 140;
    /// <summary>A push that is shorter than this share of the radius does nothing.</summary>
    public float deadLength = 0.1f;
    /// <summary>With <see cref="unPressHide"/>, a push that is shorter than this share of the radius doesn't make the stick visible yet.</summary>
    public float hideDeadLength = 0.2f;
    /// <summary>The arrow turns only when the thumb is farther from the centre than this.</summary>
    public float dirDeathLength = 10;
    /// <summary>Whether the stick is barely visible until it is pushed.</summary>
    public bool unPressHide;
    /// <summary>Whether the base jumps to the finger when a push begins.</summary>
    public bool isDynamic;
    /// <summary>Whether a base that has jumped to the finger also follows it beyond the rim.</summary>
    public bool isDragMove;
    /// <summary>Whether the thumb jumps to the finger, instead of starting from the centre.</summary>
    public bool isNoOffsetThumb;
    /// <summary>The two parts of the stick: the base, and the thumb that lies on it.</summary>
    public Sprite? backGround, thumb;
    public Transform? dir;
    /// <summary>The tween that moves the base.</summary>
    public TweenPosition? tween;

    [NotData] public IgnorePressDelegate? ignorePressDelegate;
    [NotData] public Action? onMoveStart, onMoveEnd, onTouchStart, onTouchUp;
    /// <summary>Called in every frame of a push with its direction: right and up, no longer than 1.</summary>
    [NotData] public Action<Vector2>? onMove;
    [NotData] public Vector2 thumbPos;

    /// <summary>Where the finger was, measured from the stick, since both move when the window changes its shape.</summary>
    Vector2 lastPlace;
    Vector2 dragged;
    bool isOnDrag, isOnTouch, activated = true, visible = true;

    [NotData] public int TouchId { get; private set; } = NoFinger;
    [NotData] public bool IsHeld => TouchId != NoFinger;

    /// <summary>Whether the stick takes touches. Switching it off ends a push.</summary>
    [NotData]
    public bool Activated
    {
        get => activated;
        set
        {
            activated = value;
            if (!value) DragEnd();
        }
    }

    /// <summary>Whether the stick is visible. Hiding it ends a push; its panel moves it out of view.</summary>
    [NotData]
    public bool Visible
    {
        get => visible;
        set
        {
            visible = value;
            if (!value) DragEnd();
        }
    }

    /// <summary>Whether the finger is on the visible stick, and not just in the larger area around it that takes touches.</summary>
    internal bool IsUnderFinger => Touches.Current is { } touch && PlaceOf(touch).Length() < backGround?.Width / 2;

    readonly List<SceneObject> hits = [];

    /// <summary>
    /// Whether keys may push the stick: it is switched on and visible, no finger is holding it, and nothing that fills the screen covers it. A window such as
    /// the chat, beside which the game goes on, keeps fingers from the stick, but not keys.
    /// </summary>
    internal bool TakesKeys
    {
        get
        {
            if (!activated || !visible || IsHeld) return false;
            WidgetEvents.HitAll(PanelSpace.ToScreen(Transform, Vector2.Zero), hits);
            return hits.Find(hit => hit == Object || FillsScreen(hit)) == Object;
        }
    }

    static bool FillsScreen(SceneObject shown)
    {
        if (shown.GetComponent<Widget>() is not { Rectangle: var (min, max) }) return false;
        var (low, high) = (PanelSpace.ToScreen(shown.Transform, min), PanelSpace.ToScreen(shown.Transform, max));
        return low.X < 1 && low.Y < 1 && high.X > Screen.Width - 1 && high.Y > Screen.Height - 1;
    }

    public void OnPress(bool isPress)
    {
        if (!activated || Touches.Current is not { } touch || (IsHeld && touch.Finger != TouchId)) return;
        if (isPress) Grab(touch);
        else DragEnd();
    }

    void Grab(Touch touch)
    {
        if (ignorePressDelegate?.Invoke() == true) return;
        isOnTouch = true;
        TouchId = touch.Finger;
        lastPlace = isNoOffsetThumb ? Vector2.Zero : PlaceOf(touch);
        onTouchStart?.Invoke();
        if (isNoOffsetThumb) Follow(touch);
    }

    public void OnDrag(Vector2 delta)
    {
        if (activated && Touches.Current is { } touch && touch.Finger == TouchId) Follow(touch);
    }

    Vector2 PlaceOf(Touch touch) => PanelSpace.OfScreen(Transform, touch.Position).AsVector2();

    void Follow(Touch touch)
    {
        var place = PlaceOf(touch);
        dragged += place - lastPlace;
        lastPlace = place;
        if (tween is { Enabled: true })
        {
            tween.Sample(1, true);
            tween.Enabled = false;
        }

        var share = Math.Min(dragged.Length() / moveRaius, 1);
        if (!isOnDrag && unPressHide && share < hideDeadLength) return;
        thumbPos = dragged == Vector2.Zero ? dragged : Vector2.Normalize(dragged) * share * moveRaius;
        if (share > deadLength)
        {
            if (!isOnDrag) StartMove(place - dragged);
            if (isDynamic && isDragMove && share >= 1) PullBase();
        }
        else EndMove();
        ShowThumb(thumbPos);
    }

    /// <param name="start">Where the finger pressed. If the base has jumped there, the thumb is under the finger.</param>
    void StartMove(Vector2 start)
    {
        isOnDrag = true;
        if (isDynamic && backGround != null)
        {
            var home = backGround.Transform;
            home.Position = Transform.ToWorld(new Vector3(start, 0));
            if (tween != null && !unPressHide) Slide(Vector3.Zero, home.LocalPosition);
        }
        onMoveStart?.Invoke();
        Show(1);
    }

    void EndMove()
    {
        if (!isOnDrag) return;
        isOnDrag = false;
        onMoveEnd?.Invoke();
    }

    void PullBase()
    {
        var excess = dragged - thumbPos;
        backGround?.Transform.LocalPosition += new Vector3(excess, 0);
        dragged = thumbPos;
    }

    void Slide(Vector3 from, Vector3 to)
    {
        tween!.From = from;
        tween.To = to;
        GuiUtils.PlayTweenForward(tween, true);
    }

    /// <summary>Draws the thumb at this position, and the arrow that points to it.</summary>
    internal void ShowThumb(Vector2 at)
    {
        thumb?.Transform.LocalPosition = new Vector3(at, 0);
        if (dir == null) return;
        var points = at.Length() > Math.Max(dirDeathLength, deadLength * moveRaius);
        dir.LocalEulerAngles = new Vector3(0, 0, points ? -BaseUnitUtils.GetAngleYByDirection(at) : 0);
    }

    void Show(float alpha) => GetComponent<Widget>()?.Alpha = alpha;

    public override void FrameStep()
    {
        if (isOnDrag) onMove?.Invoke(thumbPos / moveRaius);
    }

    /// <summary>Ends a push, whether by a finger or by keys. If there is none, no events are raised.</summary>
    public void DragEnd()
    {
        TouchId = NoFinger;
        thumbPos = dragged = Vector2.Zero;
        ShowThumb(thumbPos);
        EndMove();
        if (isOnTouch)
        {
            isOnTouch = false;
            onTouchUp?.Invoke();
        }
        Transform.LocalPosition = Vector3.Zero;
        if (backGround != null && backGround.Transform.LocalPosition != Vector3.Zero)
        {
            if (tween != null && !unPressHide) Slide(backGround.Transform.LocalPosition with { Z = 0 }, Vector3.Zero);
            else backGround.Transform.LocalPosition = Vector3.Zero;
        }
        Show(unPressHide ? HiddenAlpha : 1);
    }

    public override void OnDisable()
    {
        if (activated) DragEnd();
    }
}
