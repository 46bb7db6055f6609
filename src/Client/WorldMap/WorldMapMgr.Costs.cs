namespace Mox.Manager;

// The cost of a march. It depends on the positions in the tables, and not on where the cities are in the scene.
public sealed partial class WorldMapMgr
{
    /// <summary>The price to show if a march isn't possible.</summary>
    static readonly MarchCost Unaffordable = new(Energy: 100000, RunTime: 100000, WalkTime: 200000, Fuel: 200000, MotorTime: 200000);

    /// <summary>The cost of a march from the player's current place: energy, seconds of running, seconds of walking, fuel, seconds of riding.</summary>
    public List<int> GetGotoRaidUseInfo(string name)
    {
        var from = GetWorldCity(GetCurrentCityName());
        var to = GetWorldCity(name);
        var cost = (from != null && to != null ? Cost(from.raidId, to.raidId, 1) : null) ?? Unaffordable;
        return [cost.Energy, cost.RunTime, cost.WalkTime, cost.Fuel, cost.MotorTime];
    }

    /// <summary>The cost of running or riding for the rest of the current walk; 0 if the player isn't walking.</summary>
    public int GetGotoRaidLeftEnergy(string name) => RestOfWalk()?.Energy ?? 0;
    public int GetGotoRaidLeftOil(string name) => RestOfWalk()?.Fuel ?? 0;

    MarchCost? RestOfWalk()
    {
        if (_myWorldMoveLine.OrNull() is not { lineType: WorldMoveLineType.WorldMoveLineTypeWalk } line) return null;
        var ahead = 1 - line.Progress(Data.GetClientSeconds());
        return ahead > 0 ? Cost((uint)line.fromRaidId, (uint)line.toRaidId, ahead) : null;
    }

    /// <param name="share">The share of the distance to pay for, above 0 and up to 1.</param>
    static MarchCost? Cost(uint fromRaid, uint toRaid, float share)
    {
        if (RaidConfig.GetConfig(fromRaid) is not { } from || RaidConfig.GetConfig(toRaid) is not { } to) return null;
        return GetWorldMoveFuncByDistance(MarchCost.Distance(from, to) * share) is { } row ? MarchCost.Of(row, from, to) : null;
    }

    static WorldMoveFuncConfig? GetWorldMoveFuncByDistance(float distance)
    {
        if (distance <= 0) LogUtils.Error("GetWorldMoveFuncByDistance error, distance <= 0");
        return MarchCost.RowOf(distance);
    }
}
