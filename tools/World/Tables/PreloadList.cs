using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>
/// What to load before a raid is entered: the models of the enemies that its row lists as "$enemies", and every effect that
/// can be reached from them through the tables.
/// </summary>
public static class PreloadList
{
    public const string Enemies = "$enemies";

    public static string Write(Job job, SchemaFile schema, TableSources sources, CellReader cells, List<PackedTable> packed)
    {
        var tables = packed.ToDictionary(t => t.Name[..^6], t => t.Rows.ToDictionary(r => (uint)r[0]!));
        var columns = schema.Tables.ToDictionary(t => t.Name, t => t.Columns);
        var text = new StringBuilder();
        foreach (var (raid, row) in sources.Rows("Raid"))
        {
            var seen = new SortedSet<(string Table, uint Id)>();
            if (row.Cells.TryGetValue(Enemies, out var list))
            {
                try
                {
                    foreach (var id in (uint[])cells.Read(list.Value, CellType.UIntArray, null, "Enemy")!) Follow("Enemy", id, seen);
                }
                catch (FormatException e)
                {
                    job.Fault(list.File, list.Line, $"Raid {raid}, {Enemies}: {e.Message}");
                }
            }
            var model = columns["Enemy"].FindIndex(c => c.Name == "GeneralModelId");
            text.Append($"{raid}\n");
            foreach (var (_, id) in seen.Where(s => s.Table == "Enemy")) text.Append($"{id}|{tables["Enemy"][id][model] ?? 0},");
            text.Append('\n');
            foreach (var (_, id) in seen.Where(s => s.Table == "Effect")) text.Append($"{id},");
            text.Append('\n');
        }
        return text.ToString();

        void Follow(string table, uint id, SortedSet<(string, uint)> seen)
        {
            if (!tables.TryGetValue(table, out var rows) || !rows.TryGetValue(id, out var row) || !seen.Add((table, id))) return;
            for (var i = 0; i < row.Length; i++)
                if (columns[table][i].Target is { } target)
                    foreach (var next in row[i] as uint[] ?? (row[i] is uint one ? [one] : Array.Empty<uint>())) Follow(target, next, seen);
        }
    }
}
