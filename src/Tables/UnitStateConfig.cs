using JqConfig.TwoDimConfig;

namespace Jq.ConfigGen;

public partial class UnitStateConfig
{
    /// <summary>How many of the columns are states.</summary>
    public static int TwoDimColCount = 29;

    private static uint[,]? matrix;

    /// <summary>
    /// What a state says to an action (<see cref="UnitState"/>): 0 forbids it. Asked for every unit all
    /// the time, so the rows are spread out once. A state without a row forbids nothing.
    /// </summary>
    public static uint GetUInt(uint id, int col)
    {
        if (col < 1 || col > TwoDimColCount) return 0;
        var cells = matrix ??= BuildMatrix();
        return id < cells.GetLength(0) ? cells[id, col] : 1;
    }

    internal static void DropMatrix() => matrix = null;

    private static uint[,] BuildMatrix()
    {
        var table = ConfigLoader.UnitStateConfigTable;
        var cells = new uint[(int)TwoDimRow.Max, TwoDimColCount + 1];
        for (var col = 1; col <= TwoDimColCount; col++)
        {
            var column = ConfigLoader.PoolIndex("UnitState", ((UnitState)col).ToString());
            for (var id = 0u; id < cells.GetLength(0); id++)
                cells[id, col] = table?.GetIndex(id) is int row and >= 0 ? table.GetUInt(column, row) : 1;
        }
        return cells;
    }
}
