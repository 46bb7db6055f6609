namespace Mox.GUI;

/// <summary>Handles touches of the world: a tap selects the unit under it. Touches that begin on a widget are ignored.</summary>
public sealed partial class TouchPickMgr : Singleton<TouchPickMgr>
{
    /// <summary>How many seconds the hero stands still after a tap on a unit, so that the tap isn't taken for a push of the stick.</summary>
    const float StandStill = 0.5f;
    /// <summary>How many pixels a finger may move during a tap.</summary>
    const float Click = 20;

    /// <summary>The number of the card that scripts drag over the world; -1 for none. Touches are ignored until the card has been dropped.</summary>
    public int selectedCardIndex = -1;
    public bool holdOnSkillFlag, allowClickCastSkill;

    bool listens;
    /// <summary>The touch that has selected the NPC. Any other touch of the world hides the circle under the NPC.</summary>
    Touch? choice;
    /// <summary>The last touch of the world, and what was there when it began.</summary>
    (Touch Touch, Clickable? Thing) last;

    public static TouchPickMgr GetInstance() => Instance;

    /// <summary>Called for each new scene; only the first call begins to listen for touches.</summary>
    public void InitTouch()
    {
        if (!listens)
        {
            listens = true;
            Touches.Started += OnTouchStart;
            Touches.Held += OnTouchDown;
            Touches.Ended += OnTouchUp;
            InitPickAbleLayer();
            Data.gameViewManager?.RegisterGestureEvents();
        }
        selectedCardIndex = -1;
        holdOnSkillFlag = false;
        allowClickCastSkill = Data.devProfile.isAllowClickSkill;
    }

    public void ClearTouch()
    {
        listens = false;
        Touches.Started -= OnTouchStart;
        Touches.Held -= OnTouchDown;
        Touches.Ended -= OnTouchUp;
    }

    public bool IsDraggingCard() => selectedCardIndex >= 0;

    public void CheckUnholdSkill(bool isCastSkill) => holdOnSkillFlag = false;

    /// <summary>Scripts of other worlds may have an event call this. The event's first value is the new setting.</summary>
    public void SetAllowClickSkillState(Message msg)
    {
        if (msg.Body is not ScriptTable t) return;
        Data.devProfile.isAllowClickSkill = allowClickCastSkill = t[1] is true;
        Data.SaveDevProperty();
    }

    static bool FollowsLeader => !LuaUtils.leaderIsMe && LuaUtils.iFollowLeader;

    bool Ignores(Touch touch) => touch.OverUI || IsBlocked(touch);

    bool IsBlocked(Touch touch) =>
        Data.isScreenLock || Cutscene.HoldsHero || IsDraggingCard() || Data.gameViewManager?.IsChangingCameraAngle(touch) == true;

    public void OnTouchStart(Touch touch)
    {
        if (!Ignores(touch)) Begin(touch);
    }

    void Begin(Touch touch)
    {
        Data.mousePosition = new Vector3(touch.Position, 0);
        // While the player is building, a tap is meant for his home. Scripts are still told about it.
        if (BuildModeMgr.Instance.InBuildMode) return;
        // A taunted hero can only aim at the unit that has taunted him.
        if (Data.myPlayerUnit?.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.TauntS) != true) CurrentTarget.Aim = 0;
        last = (touch, GatherMgr.Instance.MeantAt(PointMeant(touch)));
        // While fire is falling, a click only chooses where, so the hero keeps his current target.
        if (Data.touchCast != TouchCastType.Screen && last.Thing?.Unit != CurrentTarget.Person) CurrentTarget.LetGo();
        if (last.Thing is not { Unit: { } unit } somebody) return;
        if (unit is BaseNpc) choice = touch;
        somebody.Answer();
    }

    public void OnTouchDown(Touch touch)
    {
        if (Ignores(touch)) return;
        if (!FollowsLeader && !GuiMgr.Instance.isOnJoystickMove)
        {
            if (touch != choice) HideCircle();
            holdOnSkillFlag = false;
        }
        Data.mousePosition = new Vector3(touch.Position, 0);
        if (Data.touchCast == TouchCastType.Screen) PanelManager.CheckShow(PanelId.TOUCH_CAST);
        Data.CheckNextViewTeamMenber(false);
    }

    public void OnTouchUp(Touch touch)
    {
        if (!Ignores(touch)) End(touch);
    }

    /// <summary>Treats a touch as a tap on the world, if the widget that received it doesn't use it.</summary>
    internal void Tap(Touch touch)
    {
        if (IsBlocked(touch)) return;
        Begin(touch);
        End(touch);
    }

    void End(Touch touch)
    {
        Data.mousePosition = Vector3.Zero;
        if (Vector2.Distance(touch.Start, touch.Position) < Click && Data.touchCast != TouchCastType.Screen && last.Touch == touch)
        {
            // Clicking the ground doesn't make the hero walk there, so the stick shows the player how to walk.
            if (last.Thing == null) GuiMgr.Instance.screenJoystick?.ShowKeys();
            else if (last.Thing.Unit == null) last.Thing.Answer();
        }
        if (Data.controlType != JoystickMode.STATICK && Pick(touch) is { } touched) EventConstants.ON_OBJECT_TOUCH_UP.Send(touched);
    }

    /// <summary>Called when the stick was pressed but not pushed.</summary>
    public void OnClickOnJoyStick()
    {
        if (!IsDraggingCard() && !FollowsLeader) HideCircle();
    }

    /// <summary>Hides the circle under the selected NPC, who stays selected.</summary>
    internal static void HideCircle() => GuiMgr.Instance.ActiveNpc?.IsShowSelectedCircle = false;
}
