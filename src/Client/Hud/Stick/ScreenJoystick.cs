using Mox.GUI.Common;

namespace Mox.GUI;

/// <summary>The stick with which the player walks his hero, by finger or by keys.</summary>
public sealed partial class ScreenJoystick : BasePanel
{
    public enum Mode { NONE, LEFT, RIGHT, SCREEN }

    const float ScreenRadius = 1200, Resting = 0.4f;

    /// <summary>The panel's position while the stick is hidden, out of the camera's view.</summary>
    public static Vector3 farAway = new(0, 0, -10000);

    [NotData] public Mode mode;
    public SimpleJoyStick? joyStick;
    /// <summary>The part under the player's thumb: faint at rest, bright while the hero walks.</summary>
    public Widget? thumb;
    public Transform? posLeft, posRight;
    /// <summary>The radius of the area that takes touches, around the parent of posLeft or posRight.</summary>
    public float joystickRadius = 1080;

    public override void Awake()
    {
        GuiMgr.Instance.screenJoystick = this;
        GuiMgr.Instance.staticJoystick = joyStick;
        Fade(Resting);
        mode = (Mode)Data.devProfile.joystickMode;
        GmPanel.AboutToOpen = () =>
        {
            joyStick.OrNull()?.DragEnd();
            return true;
        };
        if (joyStick == null) return;
        joyStick.GetComponent<Beckons>()?.Mark(joyStick.backGround?.Transform);
        joyStick.onMoveStart += OnJsMoveStart;
        joyStick.onMove += OnMove;
        joyStick.onMoveEnd += OnJsMoveEnd;
        joyStick.onTouchStart += OnJsPressDown;
        joyStick.onTouchUp += OnJsPressUp;
        joyStick.ignorePressDelegate += () => mode == Mode.SCREEN && TouchPickMgr.Instance.IsDraggingCard();
    }

    public override void Start() => RefreshJoystickEvent(null);

    /// <summary>Applies the player's changed settings.</summary>
    public void RefreshJoystickEvent(Message? msg) =>
        SetJoystickMode(mode, Data.devProfile.isJoystickDynamic, Data.devProfile.isJoystickDragMove);

    /// <summary>Scripts of other worlds may have an event call this, with the mode and the two flags.</summary>
    public void SetJoystickMode(Message msg)
    {
        if (msg.Body is ScriptTable t) SetJoystickMode((Mode)Convert.ToInt32(t[1]), t[2] is true, t[3] is true);
    }

    public void SetJoystickMode(Mode mode, bool isDynamic, bool isDragMove)
    {
        if (!isDynamic && isDragMove)
        {
            LogUtils.Error($"{this}: 'isDragMove' only works with 'isDynamic'");
            return;
        }
        this.mode = mode;
        if (joyStick == null) return;
        if (mode == Mode.NONE) joyStick.Object.SetActive(false);
        else if (mode is Mode.LEFT or Mode.RIGHT or Mode.SCREEN)
        {
            joyStick.unPressHide = mode == Mode.SCREEN;
            joyStick.isDynamic = isDynamic || mode == Mode.SCREEN;
            joyStick.isDragMove = isDragMove;
            if (mode == Mode.SCREEN) Place(joyStick, Transform, ScreenRadius, Vector3.Zero);
            else if ((mode == Mode.LEFT ? posLeft : posRight) is { } side) Place(joyStick, side, joystickRadius, -side.LocalPosition);
        }
        joyStick.DragEnd();
    }

    static void Place(SimpleJoyStick stick, Transform parent, float touchRadius, Vector3 touchCenter)
    {
        stick.Object.SetActive(true);
        stick.Transform.SetParent(parent, keepWorld: false);
        if (stick.GetComponent<TouchArea>() is not { } area) return;
        area.Radius = touchRadius;
        area.Center = new Vector2(touchCenter.X, touchCenter.Y);
    }

    public override void Initialize()
    {
        joyStick?.DragEnd();
        Push(Vector2.Zero);
        IsScreenPanelShow = false;
    }

    /// <summary>Shows the stick. If it is already showing, the hero keeps walking.</summary>
    public override void OnShow(PanelMessage msg) => IsScreenPanelShow = false;

    public override void FrameStep()
    {
        // A value of IsOnMove that a script has set lasts until a window opens or closes.
        if (wasCovered != WindowCover.Shows)
        {
            wasCovered = !wasCovered;
            CheckIsOnMove();
        }
        Transform.LocalPosition = joyStick is { Visible: true } ? Vector3.Zero : farAway;
        if (!isOnMove) Data.myPlayerUnit?.State.decreaseTween();
    }

    void Fade(float alpha) => thumb?.Alpha = alpha;
}

/// <summary>A button for choosing how the hero is controlled. Holds the way that the button stands for.</summary>
public sealed class JoystickModeButton : Component
{
    public JoystickMode type;

    public void OnClick() => LogUtils.Debug("JoystickModeButton OnClick");
}
