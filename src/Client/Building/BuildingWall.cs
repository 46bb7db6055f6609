namespace Mox.Build;

/// <summary>A wall stands on the edge of a floor. Its model runs along z.</summary>
public class BuildingWall(PlayerBuilding record) : Building(record)
{
    public override Vector3 GetPosition(int x, int z, BUILDING_SIDE side)
    {
        if (side == BUILDING_SIDE.BOTTOM) return new Vector3(x, 0, z) * GameConfig.GridLength;
        var half = GameConfig.GridLength * 0.5f;
        return BuildingUtils.GetWorldPointByGridPt(x, z, 0, 1, 1) + new Vector3(side.StepX() * half, 0, side.StepZ() * half);
    }

    public override Vector3 GetRotation(BUILDING_SIDE side) => new(0, side.RunsAlongX() ? 90 : 0, 0);
    public override float GetMiniMapRotationY() => GetRotation(Side).Y + 90;

    public override bool CheckCanPlace(int x, int z, BUILDING_SIDE side)
    {
        if (!BuildingUtils.IsGridSideInMap(x, z, side)) return false;
        var there = BuildingManager.Instance.GetPointSideBuildingId(x, z, side);
        if (there != 0) return !IsNew && there == GetBuildingId();
        var beyond = BuildingUtils.GetOppositeGrid(x, z, side);
        var furniture = FurnitureMgr.Instance.GetFurnitureIdByGrid(x, z);
        if (furniture != 0 && beyond != (x, z) && furniture == FurnitureMgr.Instance.GetFurnitureIdByGrid(beyond.X, beyond.Z)) return false;
        return Yard.IsFree(x, z, side) && (Holds(x, z) || Holds(beyond.X, beyond.Z));
    }
}
