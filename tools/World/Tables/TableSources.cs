using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>
/// The readable tables. "Item.json" and "Item.weapons.json" both hold rows of Item; a table without columns has one object with
/// its constants instead. A row may carry:
/// "$alias": the name under which code knows the row, "$name": one for other rows to refer to it,
/// "$defaults": an object without an id, whose values the later rows of the file take for columns that they don't set.
/// </summary>
public sealed class TableSources(Job job, SchemaFile schema)
{
    private readonly Dictionary<string, SortedDictionary<uint, SourceRow>> rows =
        schema.Tables.ToDictionary(t => t.Name, _ => new SortedDictionary<uint, SourceRow>());
    private readonly Dictionary<string, uint> names = [];

    /// <summary>The rows that code names, as "Effect.LevelUp".</summary>
    public SortedDictionary<string, uint> Aliases { get; } = new(StringComparer.Ordinal);

    /// <summary>The constants that the sources set, as "Game.GridLength".</summary>
    public Dictionary<string, Cell> Constants { get; } = [];

    public void Read()
    {
        foreach (var file in job.Files("tables", "*.json"))
        {
            var name = Path.GetFileName(file).Split('.')[0];
            var table = schema.Find(name);
            if (table == null) job.Fault(file, 1, $"there is no table '{name}'");
            else if (name == TextSources.Table) job.Fault(file, 1, "texts have their own folder, texts/");
            else if (table.Columns.Count == 0) ReadConstants(table, file);
            else ReadRows(table, file);
        }
    }

    public SortedDictionary<uint, SourceRow> Rows(string table) => rows[table];

    /// <summary>The id of a row by its name, in a table or in one of those that share a base.</summary>
    public bool Find(string target, string name, out uint id)
    {
        id = 0;
        foreach (var table in TablesOf(target))
            if (names.TryGetValue($"{table}.{name}", out id)) return true;
        return false;
    }

    public bool Exists(string target, uint id) => TablesOf(target).Any(t => rows[t].ContainsKey(id));

    private string[] TablesOf(string target) => schema.Bases.Find(b => b.Name == target)?.Tables ?? [target];

    private void ReadConstants(TableType table, string file)
    {
        foreach (var (name, cell) in RowFile.Read(file, job).SelectMany(r => r.Cells))
        {
            if (!table.Constants.Exists(c => c.Name == name)) job.Fault(cell, $"{table.Name} has no constant '{name}'");
            else if (!Constants.TryAdd($"{table.Name}.{name}", cell)) job.Fault(cell, $"{table.Name}.{name} is set twice");
        }
    }

    private void ReadRows(TableType table, string file)
    {
        var defaults = new Dictionary<string, Cell>();
        foreach (var row in RowFile.Read(file, job))
        {
            if (row.Cells.TryGetValue("$defaults", out var values))
            {
                defaults = Defaults(row, values);
                continue;
            }
            if (row.Number("Id") is not { } id)
            {
                job.Fault(row, $"a row of {table.Name} needs an Id");
                continue;
            }
            foreach (var (name, value) in defaults) row.Cells.TryAdd(name, value);
            if (!rows[table.Name].TryAdd(id, row))
                job.Fault(row, $"{table.Name} {id} is also in {rows[table.Name][id].File}({rows[table.Name][id].Line})");
            Names(table, row, id);
        }
    }

    private Dictionary<string, Cell> Defaults(SourceRow row, Cell cell)
    {
        var defaults = new Dictionary<string, Cell>();
        if (row.Cells.Count > 1 || cell.Value.ValueKind != JsonValueKind.Object)
        {
            job.Fault(cell, "\"$defaults\" stands alone and holds an object");
            return defaults;
        }
        foreach (var value in cell.Value.EnumerateObject())
            if (!defaults.TryAdd(value.Name, cell with { Value = value.Value })) job.Fault(cell, $"'{value.Name}' stands twice");
        return defaults;
    }

    private void Names(TableType table, SourceRow row, uint id)
    {
        if (row.Cells.Remove("$alias", out var alias))
        {
            foreach (var name in Texts(alias.Value))
            {
                if (table.Ids.Contains(name)) Name(table, row, id, name);
                else job.Fault(alias, $"no code asks for {table.Name}.{name}; use \"$name\" for a name of your own");
                Aliases[$"{table.Name}.{name}"] = id;
            }
        }
        if (row.Cells.Remove("$name", out var own)) Name(table, row, id, own.Value.ToString());
    }

    private void Name(TableType table, SourceRow row, uint id, string name)
    {
        var key = $"{table.Name}.{name}";
        if (!names.TryAdd(key, id)) job.Fault(row, $"{table.Name} {id}: the name '{name}' is taken by {names[key]}");
    }

    private static IEnumerable<string> Texts(JsonElement value) =>
        value.ValueKind == JsonValueKind.Array ? value.EnumerateArray().Select(v => v.ToString()) : [value.ToString()];
}
