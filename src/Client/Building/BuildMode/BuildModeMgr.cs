namespace Mox.Build;

/// <summary>What the player can take hold of: nothing, blueprints, pieces of the house, or furniture.</summary>
public enum BUILD_MODE { NO_BUILD, BUILD_DRAWING, BUILD_BUILDING, BUILD_FURNITURE }

/// <summary>
/// The mode in which the player changes his home: the view from above, the grid, the list, and the one thing that he holds.
/// It only sends requests. The server decides, and the managers of the three kinds of things handle its answers.
/// </summary>
public sealed partial class BuildModeMgr : Singleton<BuildModeMgr>
{
    /// <summary>Passed in place of an item: no particular one, any piece of the house, any blueprint.</summary>
    const int NoItem = -1, Pieces = -2, Drawings = -3;
    const float enterBuildModeDelayTime = 0.4f;

    /// <summary>The menu's keys and the attack keys leave build mode, unless the player is dragging something or taking a photo.</summary>
    internal static readonly Cover View = new("build mode", static () => !Instance.InBuildMode ? null : Instance.EnterShareMode || Instance.EnterMoveFurniture ? Way.None : Way.Menu | Way.Attack, static () =>
    {
        Instance.GiveWay();
        return !Instance.InBuildMode;
    });

    readonly TileGrid tiles = new();
    bool canChangeBuildMode = true;
    ulong delayChangeBuildModeId;

    public bool InBuildMode => CurBuildMode != BUILD_MODE.NO_BUILD;

    /// <summary>Changing the mode first empties the player's hand.</summary>
    public BUILD_MODE CurBuildMode
    {
        get;
        set
        {
            if (field == value) return;
            PutDown();
            field = value;
            ShowXRay(value);
            BuildingBlueprintMgr.Instance.switchXRayMatForFurnitures(value == BUILD_MODE.BUILD_DRAWING);
            ChooseWhatCanBeTouched(value);
            if (value == BUILD_MODE.BUILD_DRAWING) LookAt(Yard.RecommendedGround);
        }
    }

    static void LookAt(IEnumerable<Spot> cells)
    {
        if (cells.ToList() is { Count: > 0 } ground && Data is { myPlayerUnit: { } hero, cameraManager: { } camera })
            camera.moveOffPosition = ground[ground.Count / 2].Middle - hero.LocalPosition;
    }

    /// <summary>The ground of the blueprint that the guide asks the player to build on.</summary>
    static IEnumerable<Spot> GroundToBuildOn =>
        Controller.GuideController.Instance.GetCurrentGuideData()?.guideType == GoalKind.FinishPlan ? BuildingBlueprintMgr.Instance.GetCurBuildBlueprint()?.Ground ?? [] : [];

    /// <summary>Shows the home as it is, for a photo: without the grid, with solid walls, and with nothing to take hold of.</summary>
    public bool EnterShareMode
    {
        get;
        set
        {
            field = value;
            tiles.Show(!value);
            ShowXRay(value ? BUILD_MODE.NO_BUILD : CurBuildMode);
        }
    }

    static void ShowXRay(BUILD_MODE mode)
    {
        FurnitureMgr.Instance.switchXRayMatForFurnitures(mode == BUILD_MODE.BUILD_FURNITURE);
        BuildingManager.Instance.SwitchXRayMatForBuildings(mode == BUILD_MODE.BUILD_BUILDING);
    }

    static void ChooseWhatCanBeTouched(BUILD_MODE mode)
    {
        var picker = TouchPickMgr.Instance;
        if (mode == BUILD_MODE.BUILD_DRAWING) picker.AddDrawingLayerPickAble();
        else if (mode == BUILD_MODE.BUILD_BUILDING) picker.AddBuildingLayerPickAble();
        else if (mode == BUILD_MODE.BUILD_FURNITURE) picker.AddFurnitureLayerPickAble();
        else picker.ResetPickAbleLayer();
    }

    public void Enter() => Enter(NoItem);

    /// <summary>
    /// Enters the mode for that kind of item. While the view is changing to build mode, this and <see cref="Exit"/> do nothing. While it is changing back, it can still
    /// turn round.
    /// </summary>
    public void Enter(int itemId)
    {
        if (!canChangeBuildMode && InBuildMode) return;
        LogUtils.Debug("BuildMode Enter");
        CurBuildMode = itemId == Drawings ? BUILD_MODE.BUILD_DRAWING : ItemConfig.GetConfig((uint)itemId)?.Categry switch
        {
            ItemCategryConstants.ItemCategry_7 => BUILD_MODE.BUILD_DRAWING,
            ItemCategryConstants.ItemCategry_3 => BUILD_MODE.BUILD_FURNITURE,
            _ => BUILD_MODE.BUILD_BUILDING,
        };
        Open(itemId is NoItem or Pieces or Drawings ? null : itemId);
    }

    public void Enter(int itemId, int equipUUID)
    {
        if (!canChangeBuildMode) return;
        LogUtils.Debug("BuildMode Enter");
        if (ItemConfig.GetConfig((uint)itemId) is not { } item) return;
        if (item.Categry == ItemCategryConstants.ItemCategry_7) CurBuildMode = BUILD_MODE.BUILD_DRAWING;
        Open(equipUUID == NoItem ? null : equipUUID);
    }

    void Open(int? chosen)
    {
        GatherMgr.Instance.ResetGatherResPosIdDic();
        GatherMgr.Instance.HideAllEntityCanOptEffect();
        PlayerItemManager.Instance.RefreshBuildingListItems();
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        ChangeView(enterBuildModeDelayTime, building: true);
        Data.cameraManager?.InitOnceTarget(null);
        if (chosen == null) LookAt(GroundToBuildOn);
        if (tiles.Exists) tiles.Show(true);
        else CoroutineMgr.Instance.StartCoroutine(InitTileCoroutine());
        PanelManager.CheckShow(PanelId.BUILDING_LIST, chosen);
        RegisterGestureEvents();
    }

    public IEnumerator InitTileCoroutine() => tiles.Build(isWanted: () => InBuildMode && !EnterShareMode);

    public void Exit(bool byClickClose)
    {
        if (!canChangeBuildMode) return;
        RemoveGestureEvents();
        CurBuildMode = BUILD_MODE.NO_BUILD;
        PanelManager.Close(PanelId.BUILDING_LIST);
        tiles.Show(false);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        ChangeView(byClickClose ? enterBuildModeDelayTime : 0, building: false);
        Data.cameraManager?.ExitOnceTargetMode();
        FurnitureMgr.Instance.CheckOptObj();
        FurnitureMgr.Instance.UpdateCollisionPosition();
        BuildingManager.Instance.UpdateCollisionPosition();
        LogUtils.Debug("BuildMode Exit");
    }

    /// <summary>
    /// Call this when something has closed the mode's list, such as a blow, or when a press leaves build mode. The hero may have to fight, so this doesn't wait for
    /// the view. Whatever the player is dragging goes back to where it was.
    /// </summary>
    public void GiveWay()
    {
        if (!InBuildMode) return;
        if (EnterMoveFurniture) PutBack();
        if (canChangeBuildMode) Exit(byClickClose: true);
        else BreakOff();
    }

    public void SwitchScene() => BreakOff();
    public void OnDie() => BreakOff();

    /// <summary>Leaves build mode at once, without waiting for the view or a timer, since a change of scene clears timers next.</summary>
    void BreakOff()
    {
        canChangeBuildMode = true;
        // Build mode may have been entered with an item that isn't a blueprint. Then it is shown and listens to touches, but has no mode.
        if (InBuildMode || isListening) Exit(false);
        canChangeBuildMode = true;
    }

    void ChangeView(float seconds, bool building)
    {
        if (Data.gameViewManager.OrNull() is not { } view) return;
        canChangeBuildMode = false;
        view.SetGameViewByRaid(seconds, building);
        TimerMgr.Instance.Cancel(delayChangeBuildModeId);
        delayChangeBuildModeId = TimerMgr.Instance.Delay(seconds, LimitChangeBuildMode);
    }

    public void LimitChangeBuildMode(object? data) => MoxMain.Instance.StartRoutine(LimitChangeBuildModeIE());

    IEnumerator LimitChangeBuildModeIE()
    {
        yield return new WaitEndOfFrame();
        yield return new WaitEndOfFrame();
        canChangeBuildMode = true;
    }
}
