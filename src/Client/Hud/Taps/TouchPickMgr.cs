using JqClient.ColliderSlot;

namespace Mox.GUI;

/// <summary>Touches of the world: a tap selects the unit under it. Touches that begin on a widget are ignored.</summary>
public sealed partial class TouchPickMgr : Singleton<TouchPickMgr>
{
    /// <summary>Seconds that the hero stands still after the tap on a unit, so that it isn't taken for a step.</summary>
    const float StandStill = 0.5f;
    /// <summary>Pixels by which a finger may slip in one.</summary>
    const float Click = 20;

    /// <summary>The card that the scripts drag over the world; -1 for none. Touches wait until it has been dropped.</summary>
    public int selectedCardIndex = -1;
    public bool holdOnSkillFlag, allowClickCastSkill;

    bool listens;
    /// <summary>The touch that chose the NPC. Any other one of the world takes his circle away.</summary>
    Touch? choice;

    static GameDataMgr Data => GameDataMgr.Instance;

    public static TouchPickMgr GetInstance() => Instance;

    /// <summary>For each new scene. Only the first call begins to listen.</summary>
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

    /// <summary>From a script's event; its first value is the new setting.</summary>
    public void SetAllowClickSkillState(Message msg)
    {
        if (msg.Body is not ScriptTable t) return;
        Data.devProfile.isAllowClickSkill = allowClickCastSkill = t[1] is true;
        Data.SaveDevProperty();
    }

    static bool FollowsLeader => !LuaUtils.leaderIsMe && LuaUtils.iFollowLeader;

    bool Ignores(Touch touch) => touch.OverUI || IsBlocked(touch);

    bool IsBlocked(Touch touch) =>
        Data.isScreenLock || IsDraggingCard() || Data.gameViewManager?.IsChangingCameraAngle(touch) == true;

    public void OnTouchStart(Touch touch)
    {
        if (!Ignores(touch)) Begin(touch);
    }

    void Begin(Touch touch)
    {
        Data.mousePosition = new Vector3(touch.Position, 0);
        // A taunted hero keeps his aim.
        if (Data.myPlayerUnit?.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.TauntS) != true) Data.AutoSkillAimId = 0;
        if (Data.myPlayerUnit == null || Pick(touch)?.GetComponent<ColliderSource>() is not { } unit) return;
        if (unit.info.type == ColliderType.NPC) choice = touch;
        OnHit(unit);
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

    /// <summary>For one that a widget took and doesn't need.</summary>
    internal void Tap(Touch touch)
    {
        if (IsBlocked(touch)) return;
        Begin(touch);
        End(touch);
    }

    void End(Touch touch)
    {
        Data.mousePosition = Vector3.Zero;
        if (Vector2.Distance(touch.Start, touch.Position) < Click && Data.touchCast != TouchCastType.Screen && Pick(touch) == null) GatherMgr.Instance.UseAt(touch.Position);
        if (Data.controlType != JoystickMode.STATICK && Pick(touch) is { } touched) EventConstants.ON_OBJECT_TOUCH_UP.Send(touched);
    }

    /// <summary>A press on the stick that did not become a push.</summary>
    public void OnClickOnJoyStick()
    {
        if (!IsDraggingCard() && !FollowsLeader) HideCircle();
    }

    /// <summary>The NPC stays selected.</summary>
    internal static void HideCircle() => GuiMgr.Instance.ActiveNpc?.IsShowSelectedCircle = false;
}
