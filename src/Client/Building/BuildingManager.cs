namespace Mox.Manager;

/// <summary>The floors, walls, doors and fences of the home that is shown, which may be a neighbour's.</summary>
public sealed partial class BuildingManager : Singleton<BuildingManager>
{
    readonly Dictionary<int, Building> _allBuildingDic = [];
    readonly List<BuildingDoor> doors = [];
    readonly BuildingPlaces places = new();
    /// <summary>Whether the loading screen is waiting for the pieces' models.</summary>
    bool isLoading;

    /// <summary>The number of the player whose home is shown; 0 elsewhere.</summary>
    internal static ulong Householder => RaidUtils.CheckInHomeRaid(Data.CurrentRaidId) ? Data.myId : WorldMapMgr.Instance.GetNeoghborPlayerId(Data.CurrentRaidId);

    /// <summary>Whether the owner of the home that is shown is there himself. Mara the guide never leaves hers.</summary>
    internal static bool IsOwnerHere => Householder is var owner && (owner == SharedUserInfo.Mara || Data.GetPlayerUnit(owner) is PlayerUnit);

    public BuildingManager() => EventConstants.AFTER_MINI_MAP_INITED.Listen(AfterMiniMapInited);

    /// <summary>
    /// Takes over the scene's pieces. Those that are already there stay and are updated. New ones appear with <see cref="ShowAllBuilding"/>.
    /// </summary>
    public void SyncBuildingList(List<PlayerBuilding> list)
    {
        foreach (var piece in _allBuildingDic.Values.Where(piece => !list.Exists(piece.IsMeantBy)).ToArray()) RetrieveBuildingResponse(piece.GetBuildingId());
        foreach (var record in list)
            if (GetBuildingById(record.buildingId) is { } piece) Update(piece, record);
            else CreateNewBuilding(record);
    }

    void CreateNewBuilding(PlayerBuilding record)
    {
        if (Building.Of(record) is { } piece)
        {
            AddNewBuilding(piece);
            TellDrawings(BUILD_OPTION.PLACE, piece, showEffect: false);
        }
        else LogUtils.Error($"building {record.buildingId}: there is no piece of item {record.itemId}");
    }

    void AddNewBuilding(Building piece)
    {
        _allBuildingDic[piece.GetBuildingId()] = piece;
        AddToPointDic(piece);
        if (piece is BuildingDoor door) doors.Add(door);
        if (piece.IsSolid) CollisionManager.Instance.AddStaticElement((uint)piece.GetBuildingId(), piece);
        FurnitureAndBuildingMgr.Instance.Add(piece);
    }

    void AddToPointDic(Building piece)
    {
        var record = piece.GetBuildingData;
        places.Add(record.buildingId, record.x, record.z, (BUILDING_SIDE)record.side);
    }

    void DeleteFromPointDic(int buildingId) => places.Remove(buildingId);

    public void ShowAllBuilding()
    {
        foreach (var piece in _allBuildingDic.Values) piece.CreateBuildingObj();
        isLoading = true;
        CheckLoadCompleted();
    }

    public void LoadComplete(int resGlobalId) => CheckLoadCompleted();

    /// <summary>
    /// Tells the loading screen when all pieces have their models. Each piece is asked, because a count of loads would go wrong if a piece left or changed its model
    /// in the meantime.
    /// </summary>
    void CheckLoadCompleted()
    {
        if (!isLoading || _allBuildingDic.Values.Any(piece => piece.IsLoading)) return;
        isLoading = false;
        MoxMain.Instance.buildingResLoadCompleted = true;
        MoxMain.AddProgress(MoxMain.ShareOfAKind);
    }

    void RemoveBuilding(int buildingId)
    {
        if (!_allBuildingDic.Remove(buildingId, out var piece)) return;
        DeleteFromPointDic(buildingId);
        if (piece is BuildingDoor door) doors.Remove(door);
        piece.RemoveFromMap();
        CheckLoadCompleted();
    }

    public void RemoveFromMap()
    {
        isLoading = false;
        foreach (var piece in _allBuildingDic.Values) piece.RemoveFromMap();
        foreach (var piece in waiting) piece.RemoveFromMap();
        _allBuildingDic.Clear();
        places.Clear();
        doors.Clear();
        waiting.Clear();
        asked.Clear();
    }

    public bool IsPointSideEmpty(int gridX, int gridZ, BUILDING_SIDE side) => places[gridX, gridZ, side] == 0;

    /// <summary>What a unit walks on there: 1 for the boards of a floor, 0 for bare ground.</summary>
    internal uint GroundAt(Vector3 place)
    {
        var cell = BuildingUtils.GetGridPtFromHitPt(place);
        return IsPointSideEmpty((int)cell.X, (int)cell.Z, BUILDING_SIDE.BOTTOM) ? 0u : 1;
    }

    public int GetPointSideBuildingId(int gridX, int gridZ, BUILDING_SIDE side) => places[gridX, gridZ, side];
    public Building? GetBuildingByGrid(int gridX, int gridZ, BUILDING_SIDE side) => GetBuildingById(places[gridX, gridZ, side]);
    public Building? GetBuildingById(int buildingId) => _allBuildingDic.GetValueOrDefault(buildingId);
    public bool HasBuilding(int itemId) => GetBuildingCount(itemId) > 0;
    public int GetBuildingCount(int itemId) => Count(piece => piece.GetItemId() == itemId);
    public int GetBuildingCountByType(int type) => Count(piece => (int)piece.GetBuildingType() == type);

    /// <summary>Counts pieces, including those that the server is still being asked to place.</summary>
    int Count(Func<Building, bool> counts) => _allBuildingDic.Values.Concat(waiting).Count(counts);

    /// <summary>Opens and shuts the doors. Call this in every frame, even if the player's hero is standing still: somebody else may have come or gone.</summary>
    public void OnCheckDoorUpdate(BaseUnit unit)
    {
        foreach (var door in doors) door.OnCheckDoorUpdate(unit);
    }

    internal bool IsBlockingDoor(BaseUnit unit) => doors.Exists(door => door.IsBlockedBy(unit));

    public void SwitchXRayMatForBuildings(bool useXRayMat)
    {
        foreach (var piece in _allBuildingDic.Values.Concat(waiting)) piece.SwitchXRayMat(useXRayMat);
    }

    public void UpdateCollisionPosition()
    {
        foreach (var (id, piece) in _allBuildingDic) CollisionManager.Instance.UpdateStaticElement((uint)id, piece);
    }

    /// <summary>A new mini-map has to be told of every piece.</summary>
    public void AfterMiniMapInited(Message msg)
    {
        foreach (var piece in _allBuildingDic.Values) EventConstants.ADD_FURNITURE.Send(piece);
    }

    public bool sendOneBuilding()
    {
        if (_allBuildingDic.Values.FirstOrDefault(piece => piece.GetBuildingGO() != null) is not { } seen) return false;
        EventConstants.SHOW_NEXT_HOME.Send(seen);
        return true;
    }
}
