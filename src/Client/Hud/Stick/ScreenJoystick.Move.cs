namespace Mox.GUI;

// What happens when the player pushes the stick: the hero walks, or the marker of a skill moves.
public partial class ScreenJoystick
{
    /// <summary>
    /// The stick's angles start a quarter turn to the side. This is slightly less than that, since a push straight up would otherwise lie exactly between two
    /// directions.
    /// </summary>
    const float ScreenTurn = -90.001f;

    bool isStickPress, isOnMove, isScreenPanelShow, isPressNotDrag, isPushedByKeys, wasCovered;

    public bool IsOnMove
    {
        get => isOnMove;
        set
        {
            if (isOnMove == value) return;
            isOnMove = value;
            if (value) OnMoveStart();
            else OnMoveEnd();
        }
    }

    /// <summary>The press that started the current push. Each new key counts as a press.</summary>
    internal int Press { get; private set; }

    /// <summary>The direction in the world in which the player is steering the hero.</summary>
    internal Vector3 Ahead { get; private set; }

    /// <summary>Set by scripts while their panel covers the screen, so that the hero doesn't walk behind it.</summary>
    [NotData]
    public bool IsScreenPanelShow
    {
        get => isScreenPanelShow;
        set
        {
            isScreenPanelShow = value;
            CheckIsOnMove();
        }
    }

    public void CheckIsOnMove() => IsOnMove = !isScreenPanelShow && !WindowCover.Shows && isStickPress;

    public void OnJsMoveStart()
    {
        Press = Doing.NewPress();
        isStickPress = true;
        isPressNotDrag = false;
        CheckIsOnMove();
        Data.myPlayerUnit?.State.OnMoveStart();
        CurrentTarget.Step();
    }

    public void OnJsMoveEnd()
    {
        isStickPress = false;
        IsOnMove = false;
    }

    public void OnJsPressDown() => isPressNotDrag = true;

    public void OnJsPressUp()
    {
        if (isPressNotDrag) TouchPickMgr.Instance.OnClickOnJoyStick();
        if (isPressNotDrag && Touches.Current is { } tap)
        {
            if (joyStick is { IsUnderFinger: true }) ShowKeys();
            else TouchPickMgr.Instance.Tap(tap);
        }
        isPressNotDrag = false;
        TouchPickMgr.Instance.CheckUnholdSkill(false);
    }

    /// <summary>Lights up the stick and its keys, for players who click where they want the hero to go.</summary>
    internal void ShowKeys() => joyStick?.GetComponent<Beckons>()?.Play();

    public void OnMoveStart()
    {
        GuiMgr.Instance.isOnJoystickMove = true;
        if (joyStick is { Visible: true }) EventConstants.ON_SCREENJOYSTICK_TOUCH_START.Send();
        TouchPickMgr.Instance.CheckUnholdSkill(false);
        TouchPickMgr.HideCircle();
        Fade(1);
    }

    public void OnMoveEnd()
    {
        var hasWalkedHim = Doing.IsSteered;
        GuiMgr.Instance.isOnJoystickMove = false;
        if (hasWalkedHim && Data.myPlayerUnit is { IsDestroy: false } hero)
        {
            hero.State.OnMoveEnd();
            if (hero.State.CanIdle()) hero.State.PlayerEnterIdle();
        }
        if (Data.touchCast == TouchCastType.Joystick) AimAt(new Vector2(Screen.Width / 2, Screen.Height / 2), 0);
        if (joyStick is { Visible: true }) EventConstants.ON_SCREENJOYSTICK_TOUCH_END.Send();
        Fade(Resting);
    }

    /// <summary>Called in every frame while the stick is pushed. The direction is right and up, no longer than 1.</summary>
    public void OnMove(Vector2 direction)
    {
        if (!isOnMove || !Object.ActiveInHierarchy) return;
        TouchPickMgr.Instance.CheckUnholdSkill(false);
        if (Data.touchCast == TouchCastType.Joystick)
        {
            var screen = new Vector2(Screen.Width, Screen.Height);
            AimAt(Vector2.Clamp((Vector2.One + direction) / 2 * screen, Vector2.Zero, screen), Data.mousePosition.Z);
            return;
        }
        if (Data.myPlayerUnit is not { IsDestroy: false } hero) return;
        var angle = Heading(direction, Data.cameraManager?.cameraHorizonAngle ?? -90);
        Ahead = BaseUnitUtils.GetVectorByAngleY(angle);
        if (Doing.Now is not { GoesWithWalking: true } && !Doing.WishOn(new Walking(), Press)) return;
        hero.State.EnterWASDMove(Ahead, true);
        hero.State.OnMoving(angle, Ahead);
    }

    /// <summary>
    /// The direction in the world that belongs to a push. If the player pushes the stick to the right, the hero walks to the right of the screen.
    /// </summary>
    public static float Heading(Vector2 push, float cameraHorizonAngle) =>
        BaseUnitUtils.GetAngleYByDirection(push) + ScreenTurn - cameraHorizonAngle;

    static void AimAt(Vector2 point, float z)
    {
        Data.mousePosition = new Vector3(point, z);
        PanelManager.CheckShow(PanelId.TOUCH_CAST);
    }

    bool TakesKeys => Object.ActiveInHierarchy && !Data.IsLeaveScene && joyStick is not { TakesKeys: false };

    /// <summary>Pushes the stick while the player holds keys to walk; (0, 0) releases it. Does nothing while the stick takes no keys.</summary>
    /// <param name="isNew">Whether a key has just gone down.</param>
    public void Push(Vector2 direction, bool isNew = false)
    {
        if (isNew) Press = Doing.NewPress();
        if (direction != Vector2.Zero && !TakesKeys) direction = Vector2.Zero;
        if (direction == Vector2.Zero && !isPushedByKeys) return;
        if (direction.LengthSquared() > 1) direction = Vector2.Normalize(direction);
        joyStick?.ShowThumb(direction * joyStick.moveRaius);
        if (direction == Vector2.Zero) OnJsMoveEnd();
        else if (!isPushedByKeys) OnJsMoveStart();
        isPushedByKeys = direction != Vector2.Zero;
        if (isPushedByKeys) OnMove(direction);
    }

    public override void OnDisable() => Push(Vector2.Zero);
}
