using System;
using System.Collections.Generic;
using System.Linq;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>A checked table: rows in order of id, each with a typed value, or null, for every column.</summary>
/// <param name="Name">As the schema has it: "Skill".</param>
public sealed record PackedTable(string Name, List<Column> Columns, List<object?[]> Rows)
{
    public static uint IdOf(object?[] row) => (uint)row[0]!;

    public object? Cell(object?[] row, string column) => row[Columns.FindIndex(c => c.Name == column)];

    /// <param name="columns">Columns to leave out, as "Skill.Range".</param>
    /// <param name="lacks">Returns which rows to leave out, given a table and an id.</param>
    public PackedTable Without(HashSet<string> columns, Func<string, uint, bool> lacks)
    {
        int[] kept = [.. Enumerable.Range(0, Columns.Count).Where(i => !columns.Contains($"{Name}.{Columns[i].Name}"))];
        var rows = Rows.Where(row => !lacks(Name, IdOf(row))).Select(row => Array.ConvertAll(kept, i => row[i]));
        return new(Name, [.. kept.Select(i => Columns[i])], [.. rows]);
    }

    /// <summary>The position of a column among those of its type, which is how the game finds its cells.</summary>
    public int PoolIndex(int column)
    {
        var index = 0;
        for (var i = 0; i < column; i++)
            if (Columns[i].Type == Columns[column].Type) index++;
        return index;
    }
}

static class PackedTables
{
    /// <summary>The value in that row of that table; null if there is no such row, or if it doesn't set the column.</summary>
    public static object? Cell(this List<PackedTable> tables, string name, uint id, string column)
    {
        var table = tables.Find(t => t.Name == name)!;
        return table.Rows.Find(row => PackedTable.IdOf(row) == id) is { } found ? table.Cell(found, column) : null;
    }

    public static uint Number(this List<PackedTable> tables, string name, uint id, string column) => tables.Cell(name, id, column) as uint? ?? 0;
}
