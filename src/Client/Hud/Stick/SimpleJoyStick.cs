namespace Mox.GUI.Common;

/// <summary>
/// A stick for one finger: the thumb follows it within a circle and, once past a dead zone, tells its direction in every frame.
/// It knows nothing of heroes or cameras.
/// </summary>
public sealed class SimpleJoyStick : Component, IHoldsDrag
{
    public delegate bool IgnorePressDelegate();

    const int NoFinger = int.MinValue;
    const float HiddenAlpha = 0.01f;

    /// <summary>How far the thumb may leave the centre.</summary>
    public float moveRaius = 140;
    /// <summary>A push of up to this share of the radius moves nothing.</summary>
    public float deadLength = 0.1f;
    /// <summary>With <see cref="unPressHide"/>, a push of less than this share shows nothing yet.</summary>
    public float hideDeadLength = 0.2f;
    /// <summary>The arrow turns only when the thumb is further out.</summary>
    public float dirDeathLength = 10;
    /// <summary>Barely visible until it is pushed.</summary>
    public bool unPressHide;
    /// <summary>The base comes to the finger when the movement starts.</summary>
    public bool isDynamic;
    /// <summary>A dynamic base also follows a finger that goes past the rim.</summary>
    public bool isDragMove;
    /// <summary>The thumb jumps to the finger instead of starting from the centre.</summary>
    public bool isNoOffsetThumb;
    /// <summary>The base carries the thumb.</summary>
    public Sprite? backGround, thumb;
    public Transform? dir;
    /// <summary>Slides the base.</summary>
    public TweenPosition? tween;

    [NotData] public IgnorePressDelegate? ignorePressDelegate;
    [NotData] public Action? onMoveStart, onMoveEnd, onTouchStart, onTouchUp;
    /// <summary>In each frame of a movement: right and up, no longer than 1.</summary>
    [NotData] public Action<Vector2>? onMove;
    [NotData] public Vector2 thumbPos;

    /// <summary>Where the finger was, seen from the stick: a window that changes its shape moves both.</summary>
    Vector2 lastPlace;
    Vector2 dragged;
    bool isOnDrag, isOnTouch, activated = true, visible = true;

    [NotData] public int TouchId { get; private set; } = NoFinger;
    [NotData] public bool IsHeld => TouchId != NoFinger;

    /// <summary>A stick that is switched off lets go, and takes no touches.</summary>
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

    /// <summary>A hidden stick lets go; its panel moves it out of sight.</summary>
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

    /// <summary>The finger is on what can be seen of the stick, and not only on the area around it.</summary>
    internal bool IsUnderFinger => Touches.Current is { } touch && PlaceOf(touch).Length() < backGround?.Width / 2;

    readonly List<SceneObject> hits = [];

    /// <summary>
    /// It is switched on and shown, no finger holds it, and nothing that fills the screen lies over it. A window that leaves the game in
    /// reach, as the chat does, may hide it from fingers, but not from the keys.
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
            if (!isOnDrag) StartMove(place);
            if (isDynamic && isDragMove && share >= 1) PullBase();
        }
        else EndMove();
        ShowThumb(thumbPos);
    }

    void StartMove(Vector2 finger)
    {
        isOnDrag = true;
        if (isDynamic && backGround != null)
        {
            var home = backGround.Transform;
            home.Position = Transform.ToWorld(new Vector3(finger, 0));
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

    /// <summary>Draws the thumb at a place, and the arrow that points there.</summary>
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

    /// <summary>Lets go, whoever holds it. An idle stick raises no events.</summary>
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
