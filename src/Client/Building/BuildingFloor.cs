namespace Mox.Build;

/// <summary>A floor covers a cell. As long as walls or furniture stand on it, it can't be taken away.</summary>
public sealed class BuildingFloor(PlayerBuilding record) : Building(record)
{
    public override Vector3 GetPosition(int x, int z, BUILDING_SIDE side) => BuildingUtils.GetWorldPointByGridPt(x, z, 0, 1, 1);
    public override float GetMiniMapRotationY() => 45;

    public override bool CheckCanPlace(int x, int z, BUILDING_SIDE side)
    {
        if (!BuildingUtils.IsGridSideInMap(x, z, side) || Data.GetIsHaveNpc(x, z)) return false;
        var there = BuildingManager.Instance.GetPointSideBuildingId(x, z, BUILDING_SIDE.BOTTOM);
        return there == 0 ? Yard.IsFree(x, z, side) && FurnitureMgr.Instance.IsOnePointEmpty(x, z) && (IsNew || CheckCanRemove()) : !IsNew && there == GetBuildingId();
    }

    /// <summary>A wall between two floors keeps both of them where they are, since its edge belongs to both cells.</summary>
    public override bool CheckCanRemove() =>
        FurnitureMgr.Instance.IsOnePointEmpty(GetBuildingData.x, GetBuildingData.z) && Array.TrueForAll(BuildingSides.Edges, CanRemoveByOneSide);

    /// <summary>The name of what keeps the floor in its place: furniture, a piece on one of its edges, or something to gather.</summary>
    internal string? Burden
    {
        get
        {
            var (x, z) = (GetBuildingData.x, GetBuildingData.z);
            BuildingBase?[] built = [FurnitureMgr.Instance.GetFurnitureById(FurnitureMgr.Instance.GetFurnitureIdByGrid(x, z)),
                .. BuildingSides.Edges.Select(side => BuildingManager.Instance.GetBuildingByGrid(x, z, side))];
            return Array.Find(built, thing => thing != null)?.Item?.Name
                ?? GatherMgr.Instance.GetGatherResByGlobalId(GatherMgr.Instance.GetPointGatherResGlobalId(x, z))?.resource.Row?.Name;
        }
    }

    public bool CanRemoveByOneSide(BUILDING_SIDE side) =>
        BuildingManager.Instance.IsPointSideEmpty(GetBuildingData.x, GetBuildingData.z, side);

    public bool IsSideHaveFence(int x, int z, BUILDING_SIDE side) =>
        BuildingManager.Instance.GetBuildingByGrid(x, z, side)?.GetBuildingType() == BUILDING_TYPE.FENCE;
}
