namespace Mox.Build;

/// <summary>A fence stands on any edge of the home, without a floor. A gate is a fence that opens like a door.</summary>
public sealed class BuildingFence(PlayerBuilding record) : BuildingDoor(record)
{
    internal bool IsGate => Row is { IsDoor: true };

    public override bool CheckCanPlace(int x, int z, BUILDING_SIDE side) => base.CheckCanPlace(x, z, side) && !RunsThroughResource(x, z, side);

    static bool RunsThroughResource(int x, int z, BUILDING_SIDE side)
    {
        var beyond = BuildingUtils.GetOppositeGrid(x, z, side);
        var here = GatherMgr.Instance.GetPointGatherResGlobalId(x, z);
        return beyond != (x, z) && here != 0 && here == GatherMgr.Instance.GetPointGatherResGlobalId(beyond.X, beyond.Z);
    }

    protected override bool LeadsOutFrom(Vector3 place) => Room.FencesIn(place);

    protected override bool Holds(int x, int z) => BuildingUtils.IsGridInMap(x, z);
}
