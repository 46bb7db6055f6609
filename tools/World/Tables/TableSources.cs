using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>
/// The readable tables. "Item.json" and "Item.weapons.json" both hold rows of Item; for a table without columns, the file has one object with its
/// constants instead. A file that isn't named after a table has a list of rows for each table that it adds to. A row may have:
/// "$alias": the name that code uses for the row; "$name": a name for other rows to refer to it;
/// "$defaults": an object without an id, whose values apply to later rows of the file that don't set those columns;
/// "$like": another row of the table, which provides everything that the row doesn't set itself.
/// </summary>
public sealed class TableSources(Job job, SchemaFile schema)
{
    private readonly Dictionary<string, SortedDictionary<uint, SourceRow>> rows =
        schema.Tables.ToDictionary(t => t.Name, _ => new SortedDictionary<uint, SourceRow>());
    private readonly Dictionary<string, uint> names = [];
    private readonly List<(TableType Table, SourceRow Row, Cell Model)> copies = [];

    /// <summary>The rows that code refers to by name, such as "Effect.LevelUp".</summary>
    public SortedDictionary<string, uint> Aliases { get; } = new(StringComparer.Ordinal);

    /// <summary>The constants that the sources set, as "Game.GridLength".</summary>
    public Dictionary<string, Cell> Constants { get; } = [];

    /// <summary>The rows that say "$like", each with the id of the other one.</summary>
    public Dictionary<SourceRow, uint> Likes { get; } = [];

    public void Read()
    {
        foreach (var file in job.Files("tables", "*.json"))
        {
            var name = Path.GetFileName(file).Split('.')[0];
            var table = schema.Find(name);
            if (table == null) ReadMixed(file, name);
            else if (name == TextSources.Table) job.Fault(file, 1, "texts have their own folder, texts/");
            else if (table.Columns.Count == 0) ReadConstants(table, file);
            else ReadRows(table, RowFile.Read(file, job, name));
        }
        foreach (var (table, row, model) in copies) Resemble(table, row, model);
        foreach (var (_, row, _) in copies) TakeAfter(row, []);
    }

    private void ReadMixed(string file, string name)
    {
        var earlier = job.Faults.Count;
        var rows = RowFile.Read(file, job, table: null);
        if (job.Faults.Count > earlier) return;
        if (rows.Count == 0 || rows.Exists(row => row.Table == ""))
        {
            job.Fault(file, 1, $"there is no table '{name}', and this isn't an object with a list of rows for each table");
            return;
        }
        foreach (var share in rows.GroupBy(row => row.Table))
        {
            if (schema.Find(share.Key) is { Columns.Count: > 0 } table && share.Key != TextSources.Table) ReadRows(table, share);
            else job.Fault(share.First(), $"there is no table '{share.Key}' that has rows");
        }
    }

    private void Resemble(TableType table, SourceRow row, Cell model)
    {
        var found = model.Number is { } id && rows[table.Name].ContainsKey(id) || Find(table.Name, model.Value.ToString(), out id);
        if (found) Likes[row] = id;
        else job.Fault(model, $"{table.Name} {row.Number("Id")}, $like: there is no {table.Name} '{model.Value}'");
    }

    /// <summary>Completes the row from the one that it names under "$like". That row is completed first, since it may itself be like a third.</summary>
    private void TakeAfter(SourceRow row, HashSet<SourceRow> asking)
    {
        if (!Likes.TryGetValue(row, out var id) || !asking.Add(row)) return;
        var model = rows[row.Table][id];
        TakeAfter(model, asking);
        foreach (var (name, cell) in model.Cells) row.Cells.TryAdd(name, cell);
    }

    public SortedDictionary<uint, SourceRow> Rows(string table) => rows[table];

    /// <summary>The id of a row by its name, in a table or in several that share a base.</summary>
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

    private void ReadRows(TableType table, IEnumerable<SourceRow> all)
    {
        var defaults = new Dictionary<string, Cell>();
        foreach (var row in all)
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
            if (row.Cells.Remove("$like", out var model)) copies.Add((table, row, model));
            else foreach (var (name, value) in defaults) row.Cells.TryAdd(name, value);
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
            job.Fault(cell, "\"$defaults\" must be alone in its row, and hold an object");
            return defaults;
        }
        foreach (var value in cell.Value.EnumerateObject())
            if (!defaults.TryAdd(value.Name, cell with { Value = value.Value })) job.Fault(cell, $"'{value.Name}' is there twice");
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
