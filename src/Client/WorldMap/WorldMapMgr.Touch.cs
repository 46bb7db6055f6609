namespace Mox.Manager;

// Input on the map: dragging moves it, a tap selects a city, and the wheel zooms.
public sealed partial class WorldMapMgr
{
    const int NoFinger = -1;
    /// <summary>A touch that ends at least this many pixels from its start counts as a drag.</summary>
    const float DragDistance = 30;
    const float DegreesPerNotch = 3;
    const float MetresPerSecond = 20;

    bool _hasRegisterGesture;
    int _fingerIndex = NoFinger;
    Vector2 _lastTouchPos;

    /// <summary>The limits of the camera's field of view, in degrees. The map starts with the value in the camera table, not with this default.</summary>
    internal int WorldMapScaleMax, WorldMapScaleMin, WorldMapScaleDefault;
    float WorldMapScaleSens = 1;

    static Camera? Eye => Data.cameraManager?.mainCamera.OrNull();

    /// <summary>Starts listening for touches. May be called again.</summary>
    public void RegisterGestureEvents()
    {
        WorldMapScaleMax = (int)GameConfig.WorldMapScaleMax;
        WorldMapScaleMin = (int)GameConfig.WorldMapScaleMin;
        WorldMapScaleDefault = (int)GameConfig.WorldMapScaleDefault;
        WorldMapScaleSens = GameConfig.WorldMapScaleSens;
        if (_hasRegisterGesture) return;
        _hasRegisterGesture = true;
        Touches.Started += OnTouchStart;
        Touches.Held += OnTouchDown;
        Touches.Ended += OnTouchUp;
        Touches.Pinched += OnPinch;
        TouchPickMgr.Instance.AddFurnitureLayerPickAble();
        EventConstants.WORLD_TICK.Listen(OnWorldTick);
        UIRoot.ScreenResized += UpdateArrow;
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Listen(CheckTipPanel);
        EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP.Listen(OnCloseTimingRaidTip);
    }

    void RemoveGestureEvents()
    {
        if (!_hasRegisterGesture) return;
        _hasRegisterGesture = false;
        _fingerIndex = NoFinger;
        Touches.Started -= OnTouchStart;
        Touches.Held -= OnTouchDown;
        Touches.Ended -= OnTouchUp;
        Touches.Pinched -= OnPinch;
        TouchPickMgr.Instance.ResetPickAbleLayer();
        MessageManager.RemoveMessageListener(EventConstants.WORLD_TICK, OnWorldTick);
        UIRoot.ScreenResized -= UpdateArrow;
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_ON_CLOSE_LOADING, CheckTipPanel);
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP, OnCloseTimingRaidTip);
    }

    void OnTouchStart(Touch touch)
    {
        if (touch.OverUI && !IsUnderNewCard(touch) || _fingerIndex >= 0) return;
        _fingerIndex = touch.Finger;
        _lastTouchPos = touch.Start;
    }

    /// <summary>Whether the click hits a card that has just opened by itself over a place. The player then means the place.</summary>
    static bool IsUnderNewCard(Touch touch) => !WindowCover.Shows && Sight.HasJustCome(WidgetEvents.Hit(touch.Position));

    /// <summary>Drags the map, so that the same ground stays under the finger.</summary>
    void OnTouchDown(Touch touch)
    {
        if (touch.Delta == Vector2.Zero || touch.Over.Alive() || touch.Finger != _fingerIndex) return;
        if (Data.cameraManager is not { isOnceModeCameraMoving: false } camera) return;
        // A finger above the horizon doesn't point at any ground, and moves nothing.
        if (GroundAt(_lastTouchPos) is not { } from || GroundAt(touch.Position) is not { } to) return;
        _lastTouchPos = touch.Position;
        camera.moveOffPosition += from - to;
        UpdateArrow();
    }

    /// <summary>Moves the map with the keys for walking.</summary>
    internal void MoveBy(Vector2 wish)
    {
        if (!_hasRegisterGesture || wish == Vector2.Zero) return;
        Data.cameraManager?.MoveView(wish, MetresPerSecond);
        UpdateArrow();
        WalkKeys.Take("moves the map");
    }

    static Vector3? GroundAt(Vector2 screen) =>
        Eye is { } eye && eye.ScreenRay(screen).HitsPlane(Vector3.Zero, Vector3.UnitY, out var point) ? point : null;

    void OnTouchUp(Touch touch)
    {
        if (touch.Finger != _fingerIndex) return;
        _fingerIndex = NoFinger;
        if (Vector2.Distance(touch.Start, touch.Position) >= DragDistance) return;
        if (CityLabelledAt(TouchPickMgr.PointMeant(touch)) is not { } city) OnTap(TouchPickMgr.Instance.Pick(touch));
        else if (city.CanEnter()) Choose(city);
    }

    /// <summary>The city whose name was tapped. The names themselves don't catch touches, so that the player can drag and zoom the map over them.</summary>
    WorldCity? CityLabelledAt(Vector2 screen)
    {
        if (GuiMgr.Instance.centerAnchor is not { } anchor) return null;
        for (var i = anchor.ChildCount - 1; i >= 0; i--)
        {
            var label = anchor.GetChild(i);
            if (label.Object.GetComponent<GUI.HUD.WorldLabel>()?.Area is not { } area || !area.Holds(screen)) continue;
            if (label.Object.GetComponent<GUI.HUD.TargetPosition>()?.target.OrNull() is { } node && GetWorldCity(node.Name) is { } city) return city;
        }
        return null;
    }

    /// <summary>Handles a tap on a model. A city's model is a child of its node, which has the city's name.</summary>
    void OnTap(SceneObject? model)
    {
        if (model?.Transform.Parent is not { } node) Hud("ChoosedOneWorldHud", "");
        else if (node.Name == "LoginActHudTarget")
        {
            GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
            PanelManager.CheckShow(PanelId.SEVEN_DAY_PANEL);
        }
        else if (GetWorldCity(node.Name) is { } city && city.CanEnter()) Choose(city);
    }

    /// <summary>
    /// The raid that the map starts with: that of the player's goal, or else the one in the news. If he has left a friend in a fight, it is that raid instead,
    /// since he may want to return. 0 for the place where he is.
    /// </summary>
    public uint FirstChoice => Interruption.HasLeftFriend ? Data.LastRaidId : HasOtherGoal((uint)worldTipRaidId) ? Controller.Goal.RaidId : (uint)worldTipRaidId;

    /// <summary>Selects a place. During a march, the player can look at places, but not set out for them.</summary>
    void Choose(WorldCity city)
    {
        if (IsMarching) Hud("ChoosedOneWorldHud", city.Name, "OnlySeeDetail");
        else Hud("ChoosedOneWorldHud", city.Name);
        Hud("RefreshGuideTip");
    }

    /// <summary>Zooms by the same angle for each notch of the wheel, however long the frame has taken.</summary>
    void OnPinch(float notches)
    {
        var degrees = MathF.Abs(notches) * DegreesPerNotch * WorldMapScaleSens;
        if (notches > 0) OnPinchOut(degrees);
        else OnPinchIn(degrees);
        UpdateArrow();
    }

    /// <summary>Zooms out: pinching the fingers together makes things smaller.</summary>
    void OnPinchIn(float degrees)
    {
        if (Eye is { } eye) eye.FieldOfView = Math.Min(eye.FieldOfView + degrees, WorldMapScaleMax);
    }

    void OnPinchOut(float degrees)
    {
        if (Eye is { } eye) eye.FieldOfView = Math.Max(eye.FieldOfView - degrees, WorldMapScaleMin);
    }
}
