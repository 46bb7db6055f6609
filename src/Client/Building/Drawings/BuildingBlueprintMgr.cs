namespace Mox.Manager;

/// <summary>The blueprints that the player owns, and those on the ground of the home that is shown. Only one of these may be unfinished.</summary>
public sealed partial class BuildingBlueprintMgr : Singleton<BuildingBlueprintMgr>
{
    /// <summary>The key of a new blueprint until the server has given it a number.</summary>
    const int Waiting = 0;

    public bool isInited;

    readonly Dictionary<int, UserBuildingBluePrintsInfo> _dicUserBuildingBluePrintsInfos = [];
    readonly Dictionary<int, BuildingBlueprint> _dicBuilding = [];
    bool isLoading;

    IEnumerable<BuildingBlueprint> Unfinished => _dicBuilding.Values.Where(drawing => drawing.DrawingState == DRAWING_STATE.STATE_PUT);

    public void LoginReceive(LoginResponse login)
    {
        _dicUserBuildingBluePrintsInfos.Clear();
        HandleBuildingBlueprintAdd(login.buildingBluePrintsList);
        isInited = true;
    }

    public UserBuildingBluePrintsInfo? GetBuildingEquipById(int id) => _dicUserBuildingBluePrintsInfos.GetValueOrDefault(id);

    public void HandleBuildingBlueprintInfo(UserBuildingBluePrintsInfo info)
    {
        if (!_dicUserBuildingBluePrintsInfos.TryAdd(info.bluePrintsId, info)) GetBuildingEquipById(info.bluePrintsId)!.durability = info.durability;
    }

    public void HandleBuildingBlueprintAdd(List<UserBuildingBluePrintsInfo> list) => list.ForEach(info => _dicUserBuildingBluePrintsInfos[info.bluePrintsId] = info);
    public void HandleBuildingBlueprintRemove(List<int> ids) => ids.ForEach(id => _dicUserBuildingBluePrintsInfos.Remove(id));

    /// <summary>Takes over the scene's blueprints. Those that are already there stay. New ones appear with <see cref="ShowAllDrawing"/>.</summary>
    public void SyncDrawingingList(List<PlayerBluePrintsBuilding> list)
    {
        foreach (var drawing in _dicBuilding.Values.Where(drawing => !list.Exists(drawing.IsMeantBy)).ToArray()) RemoveBlueprintBuildingInfo(drawing.GetBuildingId());
        foreach (var record in list)
            if (GetDrawingById(record.buildingId) != null) UpdateBlueprintBuildingInfo(record);
            else if (record.buildingId != Waiting)
            {
                var drawing = new BuildingBlueprint(record);
                AddNewDrawing(drawing);
                drawing.InitConditions(true);
            }
    }

    public void ShowAllDrawing()
    {
        foreach (var drawing in _dicBuilding.Values) drawing.CreateBuildingObj();
        isLoading = true;
        LoadItemCallBack();
    }

    public void LoadItemCallBack()
    {
        if (!isLoading || _dicBuilding.Values.Any(drawing => drawing.IsLoading)) return;
        isLoading = false;
        MoxMain.Instance.drawingResLoadCompleted = true;
        MoxMain.AddProgress(MoxMain.ShareOfAKind);
    }

    public void AddNewDrawing(BuildingBlueprint drawing)
    {
        if (drawing.Sketch == null) return;
        _dicBuilding[drawing.GetBuildingId()] = drawing;
        FurnitureAndBuildingMgr.Instance.Add(drawing);
    }

    public void RemoveFromMap()
    {
        isLoading = false;
        foreach (var drawing in _dicBuilding.Values) drawing.RemoveFromMap();
        _dicBuilding.Clear();
        asked.Clear();
        EffectPool.Clear();
    }

    public void switchXRayMatForFurnitures(bool on)
    {
        foreach (var drawing in _dicBuilding.Values) drawing.SwitchXRayMat(on);
    }

    public void CheckOptObj()
    {
        if (!BuildModeMgr.Instance.InBuildMode && Data.myPlayerUnit is { IsDestroy: false } me) GatherMgr.Instance.OnPlayerMove(me.LocalPosition);
    }

    /// <summary>Called when a piece or furniture was placed, moved, damaged and so on. True if a blueprint needs it there.</summary>
    public bool OnOptionBuilding(BUILD_OPTION option, int itemId, int gridX, int gridZ, int side, bool showEffect)
    {
        if (!IsMatchDrawing(option, gridX, gridZ, side, itemId, showEffect)) return false;
        EventConstants.MESSAGE_BLUE_PRINT_CONDITION_CHANGE.Send();
        return true;
    }

    public bool IsMatchDrawing(BUILD_OPTION option, int gridX, int gridZ, int side, int itemId, bool showEffect) =>
        Unfinished.Any(drawing => drawing.GetBuildingId() != Waiting && CheckMatchState(drawing, option, gridX, gridZ, side, itemId, showEffect));

    public bool CheckMatchState(BuildingBlueprint blueprint, BUILD_OPTION option, int gridX, int gridZ, int side, int itemId, bool showEffect)
    {
        if (!blueprint.IsContainXZ(gridX, gridZ)) return false;
        var part = blueprint.PartFor(gridX, gridZ, side, itemId);
        if (part != null) blueprint.ChangeNeedCondition(option, part.ItemId);
        if (option != BUILD_OPTION.PLACE || !showEffect) return part != null;
        if (part != null) ShowEffect(itemId, gridX, gridZ, side);
        else AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.SKETCH_MODULE_FAIL);
        return part != null;
    }

    public BuildingBlueprint? GetBuildingBlueprintById(int buildingId) => _dicBuilding.GetValueOrDefault(buildingId);
    public BuildingBlueprint? GetDrawingById(int buildingId) => buildingId > Waiting ? GetBuildingBlueprintById(buildingId) : null;
    public List<int> GetBuildingDrawingLst() => [.. Unfinished.Select(drawing => drawing.GetBuildingId())];
    public List<BuildingBlueprint> GetDamagedDrawings() => [.. _dicBuilding.Values.Where(drawing => drawing.DrawingState == DRAWING_STATE.STATE_DAMAGED)];
    public BuildingBlueprint? GetCurBuildBlueprint() => Unfinished.FirstOrDefault();
    public bool IsCanDoBuildDrawing() => Game.PlayerItemManager.Instance.DrawingItems.Count > 0 && GetCurBuildBlueprint() == null;

    public bool IsHasFinishBuildByItemId(int itemId) =>
        _dicBuilding.Values.Any(drawing => drawing.GetItemId() == itemId && drawing.DrawingState != DRAWING_STATE.STATE_PUT);

    /// <summary>Counts the unfinished blueprints of that item; the status is ignored.</summary>
    public int GetBuildingDrawCntByItemId(int status, int itemId) => Unfinished.Count(drawing => drawing.GetItemId() == itemId);

    public bool IsHasBuildingDrawing(int bid, int sx, int sz, int itemId) =>
        _dicBuilding.Values.TakeWhile(drawing => drawing.GetBuildingId() != bid).Any(drawing => (drawing.GetItemId(), drawing.LastX, drawing.LastZ) == (itemId, sx, sz));
}
