using System.Collections.Generic;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>A checked table: rows by rising id, each with a typed value, or null, for every column.</summary>
/// <param name="Name">As the schema has it: "Skill".</param>
public sealed record PackedTable(string Name, List<Column> Columns, List<object?[]> Rows)
{
    public static uint IdOf(object?[] row) => (uint)row[0]!;

    public object? Cell(object?[] row, string column) => row[Columns.FindIndex(c => c.Name == column)];

    /// <summary>The place of a column among those of its type, which is how the game finds its cells.</summary>
    public int PoolIndex(int column)
    {
        var index = 0;
        for (var i = 0; i < column; i++)
            if (Columns[i].Type == Columns[column].Type) index++;
        return index;
    }
}
