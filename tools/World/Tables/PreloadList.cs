using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.RegularExpressions;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>
/// What to load before a raid is entered: the models of the enemies in its scene, those that the raid's row lists as "$enemies", and every effect
/// that can be reached from them through the tables.
/// </summary>
public sealed partial class PreloadList(Job job, CellReader cells, List<PackedTable> packed)
{
    public const string Table = "Raid";
    public const string Enemies = "$enemies";

    private readonly Dictionary<string, PackedTable> tables = packed.ToDictionary(table => table.Name);
    private readonly Dictionary<(string Table, uint Id), object?[]> rows =
        packed.SelectMany(table => table.Rows, (table, row) => ((table.Name, PackedTable.IdOf(row)), row)).ToDictionary();

    /// <summary>All enemies that a hero can meet in any raid, once the list has been written.</summary>
    public HashSet<uint> Met { get; } = [];

    /// <summary>Three lines for each raid: its id; "enemy|model," for each enemy; "effect," for each effect.</summary>
    public string Write(SortedDictionary<uint, SourceRow> raids)
    {
        var text = new StringBuilder();
        foreach (var (raid, row) in raids)
        {
            var reached = new SortedSet<(string Table, uint Id)>();
            foreach (var enemy in EnemiesOf(raid, row)) Follow("Enemy", enemy, reached);

            Met.UnionWith(reached.Where(r => r.Table == "Enemy").Select(r => r.Id));
            text.Append($"{raid}\n");
            foreach (var enemy in reached.Where(r => r.Table == "Enemy"))
                text.Append($"{enemy.Id}|{tables["Enemy"].Cell(rows[enemy], "GeneralModelId") ?? 0},");
            text.Append('\n');
            foreach (var effect in reached.Where(r => r.Table == "Effect")) text.Append($"{effect.Id},");
            text.Append('\n');
        }
        return text.ToString();
    }

    private IEnumerable<uint> EnemiesOf(uint raid, SourceRow row)
    {
        var scene = One("Raid", raid, "SceneId") ?? 0;
        return [.. Listed(raid, row), .. Many("Scene", scene, "Enemy"),
            .. Many("Scene", scene, "EventId").SelectMany(spot => Many("Event", spot, "ZombieValue")), .. MarkedIn(scene)];
    }

    /// <summary>The enemies that the raid's row lists as "$enemies". They are placed by code, so no other table mentions them.</summary>
    private uint[] Listed(uint raid, SourceRow row)
    {
        if (!row.Cells.TryGetValue(Enemies, out var list)) return [];
        try
        {
            return (uint[])cells.Read(list, CellType.UIntArray, null, "Enemy");
        }
        catch (FormatException e)
        {
            job.Fault(list, $"{Table} {raid}, {Enemies}: {e.Message}");
            return [];
        }
    }

    /// <summary>The enemies at the spawn points in a level's scene file.</summary>
    private IEnumerable<uint> MarkedIn(uint scene)
    {
        if (Cell("Scene", scene, "SceneFileClient") is not string { Length: > 0 } name) return [];
        var file = Path.Combine(job.Source, "scenes", $"{name}.json");
        return File.Exists(file) ? Mark().Matches(File.ReadAllText(file)).Select(mark => uint.Parse(mark.Groups[1].Value, CultureInfo.InvariantCulture)) : [];
    }

    [GeneratedRegex(@"""enemyTypeID"":\s*(\d{1,9})")]
    private static partial Regex Mark();

    private object? Cell(string table, uint id, string column) => rows.TryGetValue((table, id), out var row) ? tables[table].Cell(row, column) : null;
    private uint? One(string table, uint id, string column) => Cell(table, id, column) as uint?;
    private uint[] Many(string table, uint id, string column) => Cell(table, id, column) as uint[] ?? [];

    private void Follow(string table, uint id, SortedSet<(string, uint)> reached)
    {
        if (!rows.TryGetValue((table, id), out var row) || !reached.Add((table, id))) return;
        foreach (var (column, cell) in tables[table].Columns.Zip(row))
        {
            if (column.Target == null) continue;
            if (cell is uint one) Follow(column.Target, one, reached);
            foreach (var next in cell as uint[] ?? []) Follow(column.Target, next, reached);
        }
    }
}
