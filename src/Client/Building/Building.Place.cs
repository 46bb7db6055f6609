namespace Mox.Build;

// Where the piece stands, where the player holds it, and how the server is asked to move it there.
partial class Building
{
    int tempPosGridX, tempPosGridZ;
    BUILDING_SIDE tempSide;

    /// <summary>Whether the piece may stand there. A saved piece may always stay where it is.</summary>
    public virtual bool CheckCanPlace(int x, int z, BUILDING_SIDE side) => true;
    public virtual bool CheckCanRemove() => true;
    public virtual Vector3 GetPosition(int x, int z, BUILDING_SIDE side) => Vector3.Zero;
    public virtual Vector3 GetRotation(BUILDING_SIDE side) => Vector3.Zero;

    /// <summary>Shows the piece at a place, without saving that. While its model is loading, the place is only noted.</summary>
    public void SetPosition(int x, int z, BUILDING_SIDE side)
    {
        tempPosGridX = x;
        tempPosGridZ = z;
        tempSide = side;
        ApplyPlace();
    }

    public void SetRotation(BUILDING_SIDE side) => SetPosition(tempPosGridX, tempPosGridZ, side);

    void ShowRecordedPlace() => SetPosition(GetBuildingData.x, GetBuildingData.z, Side);

    void RecordPlace(int x, int z, int side)
    {
        GetBuildingData.x = x;
        GetBuildingData.z = z;
        GetBuildingData.side = side;
    }

    void ApplyPlace()
    {
        if (!_buildingObj.Alive()) return;
        _buildingObj.Transform.Position = GetPosition(tempPosGridX, tempPosGridZ, tempSide);
        _buildingObj.Transform.LocalEulerAngles = GetRotation(tempSide);
    }

    internal Building? InTheWay => BuildingManager.Instance.GetBuildingByGrid(tempPosGridX, tempPosGridZ, tempSide) is { } there && there != this ? there : null;

    internal Spot Ground => tempSide == BUILDING_SIDE.BOTTOM
        ? Spot.Cell(tempPosGridX, tempPosGridZ, CheckCanPlaceTempPos())
        : Edge(GetPosition(tempPosGridX, tempPosGridZ, tempSide), tempSide, CheckCanPlaceTempPos());

    /// <summary>The edges of this floor where scenery rules out any wall.</summary>
    internal IEnumerable<Spot> BarredEdges =>
        from side in tempSide == BUILDING_SIDE.BOTTOM && CheckCanPlaceTempPos() ? BuildingSides.Edges : []
        where !Yard.IsFree(tempPosGridX, tempPosGridZ, side)
        select Edge(BuildingBlueprintMgr.Instance.GetCenterPosition(tempPosGridX, tempPosGridZ, (int)side), side, isFree: false);

    static Spot Edge(Vector3 middle, BUILDING_SIDE side, bool isFree)
    {
        const float Across = 0.5f;
        return new(middle, side.RunsAlongX() ? new(GameConfig.GridLength, Across) : new(Across, GameConfig.GridLength), isFree);
    }

    public bool CheckCanPlaceTempPos() => CheckCanPlace(tempPosGridX, tempPosGridZ, tempSide);

    public bool IsPosHaveChanged() =>
        (tempPosGridX, tempPosGridZ, (int)tempSide) != (GetBuildingData.x, GetBuildingData.z, GetBuildingData.side);

    /// <summary>Colours the piece, depending on whether it may stand there.</summary>
    public void CheckPlaceState(int x, int z, BUILDING_SIDE side)
    {
        var isPaidFor = !IsNew || isAskedFor || PlayerItemManager.Instance.GetBuildLackItemId(GetBuildingData.itemId) < 1;
        SetXRaYState(isPaidFor && CheckCanPlace(x, z, side));
    }

    void ShowWhetherItFits() => CheckPlaceState(tempPosGridX, tempPosGridZ, tempSide);

    public void DoBuild()
    {
        if (!IsNew)
        {
            LogUtils.Error($"piece {GetBuildingId()} has been built already, and can only be moved");
            return;
        }
        if (isAskedFor) return;
        ChangeDataForServer();
        isAskedFor = true;
        BuildingManager.Instance.AddTempBuildingToMap(this);
        BuildingManager.Instance.SendPlaceBuilding(GetBuildingData);
    }

    /// <summary>Asks the server to move a saved piece, if the player moved it to where it may stand.</summary>
    public void CheckSave()
    {
        if (!IsPosHaveChanged() || !CheckCanPlaceTempPos()) return;
        ChangeDataForServer();
        BuildingManager.Instance.SendPlaceBuilding(GetBuildingData);
    }

    /// <summary>Writes the shown place into the record as the server wants it: an edge is named from the cell whose floor holds the wall.</summary>
    public void ChangeDataForServer()
    {
        RecordPlace(tempPosGridX, tempPosGridZ, (int)tempSide);
        if (tempSide != BUILDING_SIDE.BOTTOM && !Holds(tempPosGridX, tempPosGridZ))
        {
            var beyond = BuildingUtils.GetOppositeGrid(tempPosGridX, tempPosGridZ, tempSide);
            if (Holds(beyond.X, beyond.Z)) RecordPlace(beyond.X, beyond.Z, (int)tempSide.Opposite());
            else LogUtils.Error($"item {GetItemId()} can't stand beside the cell {tempPosGridX}, {tempPosGridZ}: nothing there holds it");
        }
        ShowRecordedPlace();
    }

    /// <summary>Whether a piece on the edge of that cell has something to stand on, or will have once the server has placed it.</summary>
    protected virtual bool Holds(int x, int z) => !BuildingManager.Instance.IsPointSideEmpty(x, z, BUILDING_SIDE.BOTTOM) || BuildingManager.Instance.IsFloorOnItsWay(x, z);

    /// <summary>The player lets go of the piece. A new one goes back into the bag, unless the server is being asked to place it.</summary>
    public void CancelBuild()
    {
        hasMenu = false;
        HideSelectEffect();
        if (!IsNew)
        {
            ShowRecordedPlace();
            ShowWhetherItFits();
        }
        else if (isAskedFor)
        {
            WasLetGo = true;
            ShowRecordedPlace();
        }
        else
        {
            PlayerItemManager.Instance.AddItem(GetBuildingData.itemId);
            RemoveFromMap();
        }
    }

    public override void AfterBuildSucess()
    {
        base.AfterBuildSucess();
        isAskedFor = false;
        NameModel();
        OfferRepair();
    }

    /// <summary>Called when the server has refused: puts the piece back to where it last confirmed it.</summary>
    internal void GoBack()
    {
        isAskedFor = false;
        RecordPlace(LastX, LastZ, LastSide);
        CancelBuild();
    }
}
