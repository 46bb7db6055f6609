using response;

namespace Mox.Build;

/// <summary>Stands on any edge of the home, without a floor. One that is a gate opens as a door does.</summary>
public sealed class BuildingFence(PlayerBuilding record) : BuildingDoor(record)
{
    // TODO GatherMgr.GetPointGatherResGlobalId: CheckCanPlace also refuses an edge that runs through one resource

    protected override bool Holds(int x, int z) => BuildingUtils.IsGridInMap(x, z);
    protected override string NotHeldError => "发送创建栅栏消息时检测有问题！！！";
}
