using System;

namespace Jq.ConfigGen;

/// <summary>What a march over the world map costs. Times are in seconds. Client and server use the same formula.</summary>
public sealed record MarchCost(int Energy, int RunTime, int WalkTime, int Fuel, int MotorTime)
{
    public static MarchCost Of(WorldMoveFuncConfig row, RaidConfig from, RaidConfig to)
    {
        // Each place has factors for energy (EF), fuel (FF) and time (WF).
        return new MarchCost(
            Energy: Scaled(row.Energy, from.EF, to.EF),
            RunTime: Scaled(row.RunTime, from.WF, to.WF),
            WalkTime: Scaled(row.WalkTime, from.WF, to.WF),
            Fuel: Scaled(row.Fuel, from.FF, to.FF),
            MotorTime: Scaled(row.MotorTime, from.WF, to.WF));

        static int Scaled(uint cost, float ofStart, float ofEnd) => (int)MathF.Ceiling(cost * ofStart * ofEnd);
    }

    /// <summary>The distance between two places on the map; 0 if one of them isn't on it.</summary>
    public static float Distance(RaidConfig from, RaidConfig to)
    {
        if (from.PosNew is not [var fromX, _, var fromZ, ..] || to.PosNew is not [var toX, _, var toZ, ..]) return 0;
        return new Zr.Game.Vector3(toX - fromX, 0, toZ - fromZ).Magnitude;
    }

    /// <summary>The row of costs for a distance. There is one for every whole number above 0; longer distances cost as much as the last.</summary>
    public static WorldMoveFuncConfig? RowOf(float distance)
    {
        if (distance <= 0 || WorldMoveFuncConfig.count == 0) return null;
        var whole = (uint)MathF.Ceiling(distance);
        for (var i = 0; i < WorldMoveFuncConfig.count; i++)
            if (ConfigLoader.GetWorldMoveFuncConfigByIndex(i) is { } row && row.Distance == whole) return row;
        return ConfigLoader.GetWorldMoveFuncConfigByIndex(WorldMoveFuncConfig.count - 1);
    }
}
