namespace Mox.Manager;

// The player's requests to the server, and its answers, which come in the order of the requests.
partial class BuildingManager
{
    /// <summary>The pieces whose place the server is being asked for, in order; 0 stands for a new one.</summary>
    readonly Queue<int> asked = [];

    /// <summary>New pieces that the server has given no number yet.</summary>
    readonly Queue<Building> waiting = [];

    internal IEnumerable<Building> OnTheirWay => waiting;

    public void AddTempBuildingToMap(Building piece) => waiting.Enqueue(piece);

    /// <summary>Whether the server is being asked to lay a floor there. A quick player builds on it at once.</summary>
    internal bool IsFloorOnItsWay(int x, int z)
    {
        foreach (var piece in waiting) if (piece.GetBuildingData is { side: (int)BUILDING_SIDE.BOTTOM } record && (record.x, record.z) == (x, z)) return true;
        return false;
    }

    public void SendPlaceBuilding(PlayerBuilding record)
    {
        asked.Enqueue(record.buildingId);
        Data.SendData(new PlaceBuildingReq
        {
            buildingId = record.buildingId, x = record.x, z = record.z, side = record.side, itemId = record.itemId, level = record.level,
        }, ClientRequestId.BUILDING_PLACE);
    }

    public void PlaceBuildingReponse(PlayerBuilding record)
    {
        asked.TryDequeue(out _);
        if (record.buildingId == 0) return;
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.BUILD_SUCCESS);
        if (GetBuildingById(record.buildingId) is { } known) Moved(known, record);
        else if (waiting.TryDequeue(out var piece)) Built(piece, record);
        else LogUtils.Error($"the server has built piece {record.buildingId}, which this client didn't ask for");
    }

    void Moved(Building piece, PlayerBuilding record)
    {
        Update(piece, record);
        piece.PlayChoosedAnim();
        piece.AfterPlacedSucess();
    }

    void Built(Building piece, PlayerBuilding record)
    {
        piece.UpdateBuilding(record);
        AddNewBuilding(piece);
        piece.AfterBuildSucess();
        if (!piece.WasLetGo) piece.ShowOperationMenu();
        piece.PlayChoosedAnim();
        TellDrawings(BUILD_OPTION.PLACE, piece);
        EventConstants.ADD_FURNITURE.Send(piece);
        Controller.GuideController.Instance.Count(GoalKind.Build, record.itemId);
        // The player may have dragged the piece farther while the server was placing it.
        if (!piece.WasLetGo && !BuildModeMgr.Instance.EnterMoveFurniture) piece.CheckSave();
    }

    /// <summary>Called when the server has refused the oldest of the requests for a place.</summary>
    public Building? PlaceRefused()
    {
        if (!asked.TryDequeue(out var id)) return null;
        var piece = id == 0 && waiting.Count > 0 ? waiting.Dequeue() : GetBuildingById(id);
        piece?.GoBack();
        return piece;
    }

    public void SendRetrieveBuilding(int buildingId) =>
        Data.SendData(new IntInfo { value = buildingId }, ClientRequestId.BUILDING_RETRIEVE);

    public void RetrieveBuildingResponse(int buildingId)
    {
        if (GetBuildingById(buildingId) is not { } piece) return;
        TellDrawings(BUILD_OPTION.RETRIEVE, piece);
        RemoveBuilding(buildingId);
        BuildModeMgr.Instance.Forget(piece);
    }

    public void SendUpgradeBuilding(int buildingId)
    {
        if (GetBuildingById(buildingId) is not { levelUpNeedItems.Count: > 0 } piece) return;
        foreach (var (item, count) in piece.levelUpNeedItems)
        {
            if (PlayerItemManager.Instance.CheckBagHaveItem(item, count)) continue;
            if (ItemConfig.GetConfig((uint)item) is { } lacking)
                GuiMgr.Instance.bubbleMsgPanel?.LuaAddBillBoardMsg(LanguageString.GetLang("1000376", [LanguageString.GetLang(lacking.Name)]));
            return;
        }
        PanelManager.Close(PanelId.BUILDING_MENU);
        Data.SendData(new IntInfo { value = buildingId }, ClientRequestId.BUILDING_UPGRADE);
    }

    public void UpgradeBuildingResponse(PlayerBuilding record)
    {
        const int Achievement = 10030062;
        if (record.buildingId == Achievement) Facebook.FacebookMgr.Instance.LogAppEvent("fb_mobile_achievement_unlocked", "");
        if (GetBuildingById(record.buildingId) is not { } piece || piece.NextItemId != record.itemId) return;
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.BUILD_LEVEL_UP_SUCCEED);
        Update(piece, record);
        Controller.GuideController.Instance.Count(GoalKind.Build, record.itemId);
    }

    /// <summary>Tells the blueprints of a change, with the piece as the server last confirmed it.</summary>
    static void TellDrawings(BUILD_OPTION option, Building piece, bool showEffect = true) =>
        BuildingBlueprintMgr.Instance.OnOptionBuilding(option, piece.LastItemId, piece.LastX, piece.LastZ, piece.LastSide, showEffect);

    /// <summary>Called when the server tells of a change that the player hasn't asked for, such as damage.</summary>
    public void UpdateBuilding(PlayerBuilding record)
    {
        if (GetBuildingById(record.buildingId) is { } piece) Update(piece, record);
    }

    /// <summary>Called when a guest, or the player as a guest, has built a piece for the householder.</summary>
    internal void BuiltByGuest(PlayerBuilding record)
    {
        if (Building.Of(record) is not { } gift) return;
        // The piece may reuse the number of one that the owner has just picked up. Other guests only hear of that a moment later.
        RetrieveBuildingResponse(record.buildingId);
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.BUILD_SUCCESS);
        AddNewBuilding(gift);
        gift.CreateBuildingObj();
        gift.PlayChoosedAnim();
        TellDrawings(BUILD_OPTION.PLACE, gift);
    }

    void Update(Building piece, PlayerBuilding record)
    {
        var upgraded = piece.LastItemId != record.itemId;
        var changed = upgraded || (piece.LastX, piece.LastZ, piece.LastSide) != (record.x, record.z, record.side);
        if (changed) TellDrawings(upgraded ? BUILD_OPTION.UPGRADE : BUILD_OPTION.MOVE, piece);
        piece.UpdateBuilding(record);
        // An upgrade or a repair can make the piece stop walkers that it let through before, or the other way round.
        CollisionManager.Instance.RemoveStaticElementForBuilding((uint)record.buildingId);
        if (piece.IsSolid) CollisionManager.Instance.AddStaticElement((uint)record.buildingId, piece);
        if (!changed) return;
        DeleteFromPointDic(record.buildingId);
        AddToPointDic(piece);
        TellDrawings(BUILD_OPTION.PLACE, piece);
        EventConstants.ADD_FURNITURE.Send(piece);
    }

    public int GetBuildingLevelUpNeedItemsCount(int buildingId) => GetBuildingById(buildingId)?.levelUpNeedItems.Count ?? 0;

    /// <summary>One of the items that the next level costs, counted from 1; zeros when there is none.</summary>
    public void GetBuildingLevelUpNeedItemByIndex(int buildingId, int index, out int itemId, out int count)
    {
        var items = GetBuildingById(buildingId)?.levelUpNeedItems ?? [];
        (itemId, count) = index >= 1 && index <= items.Count ? items[index - 1] : default;
    }
}
