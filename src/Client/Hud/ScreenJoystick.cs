using Mox.GUI.Common;

namespace Mox.GUI;

/// <summary>The stick that walks the own hero: it places the thumb stick, and says what a push of it means. The keys push it, too.</summary>
public sealed partial class ScreenJoystick : BasePanel
{
    public enum Mode { NONE, LEFT, RIGHT, SCREEN }

    const float ScreenRadius = 1200, Resting = 0.4f;

    /// <summary>Where the panel waits while the stick is hidden: out of the camera's sight.</summary>
    public static Vector3 farAway = new(0, 0, -10000);

    [NotData] public Mode mode;
    public SimpleJoyStick? joyStick;
    /// <summary>Faint at rest, bright while the hero walks.</summary>
    public Widget? thumb;
    public Transform? posLeft, posRight;
    /// <summary>Of the area that takes touches, around the parent of posLeft or posRight.</summary>
    public float joystickRadius = 1080;

    static GameDataMgr Data => GameDataMgr.Instance;

    public override void Awake()
    {
        var gui = GuiMgr.Instance;
        (gui.screenJoystick, gui.staticJoystick) = (this, joyStick);
        Fade(Resting);
        mode = (Mode)Data.devProfile.joystickMode;
        if (joyStick == null) return;
        joyStick.onMoveStart += OnJsMoveStart;
        joyStick.onMove += OnMove;
        joyStick.onMoveEnd += OnJsMoveEnd;
        joyStick.onTouchStart += OnJsPressDown;
        joyStick.onTouchUp += OnJsPressUp;
        joyStick.ignorePressDelegate += () => mode == Mode.SCREEN && TouchPickMgr.Instance.IsDraggingCard();
    }

    public override void Start() => RefreshJoystickEvent(null);

    /// <summary>Takes the player's settings again.</summary>
    public void RefreshJoystickEvent(Message? msg) => SetJoystickMode(mode, Data.devProfile.isJoystickDynamic, Data.devProfile.isJoystickDragMove);

    /// <summary>From a script's event: the mode, then the two flags.</summary>
    public void SetJoystickMode(Message msg)
    {
        if (msg.Body is ScriptTable t) SetJoystickMode((Mode)Convert.ToInt32(t[1]), t[2] is true, t[3] is true);
    }

    public void SetJoystickMode(Mode mode, bool isDynamic, bool isDragMove)
    {
        if (!isDynamic && isDragMove) { LogUtils.Error("isDynamic is false, but isDragMove is true, please modefy"); return; }
        this.mode = mode;
        if (joyStick == null) return;
        switch (mode)
        {
            case Mode.NONE:
                joyStick.Object.SetActive(false);
                break;
            case Mode.LEFT or Mode.RIGHT when (mode == Mode.LEFT ? posLeft : posRight) is { } place:
                Place(place, joystickRadius, -new Vector2(place.LocalPosition.X, place.LocalPosition.Y));
                (joyStick.unPressHide, joyStick.isDynamic, joyStick.isDragMove) = (false, isDynamic, isDragMove);
                break;
            case Mode.SCREEN:
                Place(Transform, ScreenRadius, Vector2.Zero);
                (joyStick.unPressHide, joyStick.isDynamic, joyStick.isDragMove) = (true, true, isDragMove);
                break;
        }
        joyStick.DragEnd();
    }

    void Place(Transform parent, float radius, Vector2 center)
    {
        joyStick!.Object.SetActive(true);
        joyStick.Transform.SetParent(parent, keepWorld: false);
        if (joyStick.GetComponent<TouchArea>() is { } area) (area.Radius, area.Center) = (radius, center);
    }

    public override void Initialize()
    {
        joyStick?.DragEnd();
        Push(Vector2.Zero);
        IsScreenPanelShow = false;
    }

    /// <summary>Also for a panel that is open already: who walks walks on.</summary>
    public override void OnShow(PanelMessage msg) => IsScreenPanelShow = false;

    public override void FrameStep()
    {
        Transform.LocalPosition = joyStick is { Visible: true } ? Vector3.Zero : farAway;
        if (!isOnMove) Data.myPlayerUnit?.State.decreaseTween();
    }

    void Fade(float alpha) { if (thumb != null) thumb.Alpha = alpha; }
}

/// <summary>Names one of the control schemes on a button.</summary>
public sealed class JoystickModeButton : Component
{
    public JoystickMode type;

    public void OnClick() => LogUtils.Debug("JoystickModeButton OnClick");
}
