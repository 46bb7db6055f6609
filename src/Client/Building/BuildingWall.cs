using Mox.Manager;
using response;

namespace Mox.Build;

/// <summary>Stands on the edge of a floor. Its model runs along z.</summary>
public class BuildingWall(PlayerBuilding record) : Building(record)
{
    public override Vector3 GetPosition(int x, int z, BUILDING_SIDE side)
    {
        var half = GameConfig.GridLength * 0.5f;
        return BuildingUtils.GetWorldPointByGridPt(x, z, 0, 1, 1) + new Vector3(side.StepX() * half, 0, side.StepZ() * half);
    }

    public override Vector3 GetRotation(BUILDING_SIDE side) => new(0, side is BUILDING_SIDE.FRONT or BUILDING_SIDE.BACK ? 90 : 0, 0);
    public override float GetMiniMapRotationY() => GetRotation((BUILDING_SIDE)GetBuildingData.side).Y + 90;

    public override bool CheckCanPlace(int x, int z, BUILDING_SIDE side)
    {
        if (!BuildingUtils.IsGridSideInMap(x, z, side)) return false;
        var there = BuildingManager.Instance.GetPointSideBuildingId(x, z, side);
        if (there != 0) return !IsNew && there == GetBuildingId();
        var beyond = BuildingUtils.GetOppositeGrid(x, z, side);
        return !IsSpanned((x, z), beyond) && (Holds(x, z) || Holds(beyond.X, beyond.Z));
    }

    /// <summary>Whether something stands on both cells, right across the edge.</summary>
    protected virtual bool IsSpanned((int X, int Z) cell, (int X, int Z) beyond) => false; // TODO FurnitureMgr.GetFurnitureIdByGrid
}
