namespace Mox.Manager;

// What a march costs, by the tables' places; where the cities stand in the scene doesn't count.
public sealed partial class WorldMapMgr
{
    /// <summary>Energy, seconds of running and of walking, fuel, seconds of riding, from where the player stands.</summary>
    public List<int> GetGotoRaidUseInfo(string name) =>
        GetWorldCity(GetCurrentCityName()) is { } from && GetWorldCity(name) is { } to && Cost(from.raidId, to.raidId, 1) is { } cost
            ? [cost.Energy, cost.RunTime, cost.WalkTime, cost.Fuel, cost.MotorTime]
            : [100000, 100000, 200000, 200000, 200000];

    MarchCost? Cost(uint fromRaid, uint toRaid, float part) =>
        RaidConfig.GetConfig(fromRaid) is { } from && RaidConfig.GetConfig(toRaid) is { } to
        && GetWorldMoveFuncByDistance(MarchCost.Distance(from, to) * part) is { } row ? MarchCost.Of(row, from, to) : null;

    WorldMoveFuncConfig? GetWorldMoveFuncByDistance(float distance)
    {
        if (distance <= 0) LogUtils.Error("GetWorldMoveFuncByDistance error, distance <= 0");
        return MarchCost.RowOf(distance);
    }

    /// <summary>What the rest of a walk would cost at a run, and on wheels; 0 on any other march.</summary>
    public int GetGotoRaidLeftEnergy(string name) => RestOfWalk()?.Energy ?? 0;
    public int GetGotoRaidLeftOil(string name) => RestOfWalk()?.Fuel ?? 0;

    MarchCost? RestOfWalk() =>
        _myWorldMoveLine.OrNull() is { lineType: WorldMoveLineType.WorldMoveLineTypeWalk } line && line.Progress(Data.GetClientSeconds()) is var done and < 1
            ? Cost((uint)line.fromRaidId, (uint)line.toRaidId, 1 - done) : null;
}
