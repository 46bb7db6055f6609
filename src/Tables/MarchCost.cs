using System;

namespace Jq.ConfigGen;

/// <summary>What a march over the world map takes; times in seconds. Client and server reckon with the same.</summary>
public sealed record MarchCost(int Energy, int RunTime, int WalkTime, int Fuel, int MotorTime)
{
    public static MarchCost Of(WorldMoveFuncConfig row, RaidConfig from, RaidConfig to)
    {
        return new MarchCost(Up(row.Energy, from.EF, to.EF), Up(row.RunTime, from.WF, to.WF), Up(row.WalkTime, from.WF, to.WF), Up(row.Fuel, from.FF, to.FF), Up(row.MotorTime, from.WF, to.WF));

        static int Up(uint cost, float ofStart, float ofEnd) => (int)MathF.Ceiling(cost * ofStart * ofEnd);
    }

    /// <summary>By the tables' places; 0 when one of them is nowhere on the map.</summary>
    public static float Distance(RaidConfig from, RaidConfig to) =>
        from.PosNew is { Length: > 2 } a && to.PosNew is { Length: > 2 } b ? Zr.Game.Vector3.Distance(new Zr.Game.Vector3(a[0], 0, a[2]), new Zr.Game.Vector3(b[0], 0, b[2])) : 0;

    /// <summary>There is a row for every whole distance above 0; who goes farther pays the last one.</summary>
    public static WorldMoveFuncConfig? RowOf(float distance)
    {
        if (distance <= 0 || WorldMoveFuncConfig.count == 0) return null;
        var whole = (uint)MathF.Ceiling(distance);
        for (var i = 0; i < WorldMoveFuncConfig.count; i++)
            if (ConfigLoader.GetWorldMoveFuncConfigByIndex(i) is { } row && row.Distance == whole) return row;
        return ConfigLoader.GetWorldMoveFuncConfigByIndex(WorldMoveFuncConfig.count - 1);
    }
}
