using System;
using System.Collections.Generic;
using System.Linq;
using System.Text.Json;
using Jq.ConfigGen;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>What must hold between values, beyond the type and the references of each.</summary>
public sealed class TableRules(Job job, SchemaFile schema, TableSources sources, List<PackedTable> packed)
{
    // What an item is beyond its name stands in the table of its kind.
    private static readonly Dictionary<uint, string> kinds = new() { [2] = "Equip", [3] = "Furniture", [4] = "Building", [7] = "Sketch" };

    private static readonly (string Table, string Column, string File)[] named =
    [
        ("GeneralModel", "Model", "assets/Res/Prefab/Character/*.prefab"),
        ("Building", "ObjMod", "assets/Res/Prefab/Building/*.prefab"),
        ("Furniture", "ObjMod", "assets/Res/Prefab/Building/*.prefab"),
        ("Scene", "SceneFileClient", "scenes/*.json"),
    ];

    public void Check()
    {
        if (Number("GridLength") * 4 > Number("HomeLength")) Fault("Game", "HomeLength must be at least 4 times GridLength");
        if (Entries("Language") != Entries("Languagelist")) Fault("Game", "Language and Languagelist must have as many entries each");
        foreach (var state in Enum.GetValues<UnitStateConfig.TwoDimRow>().Where(s => s != UnitStateConfig.TwoDimRow.Max))
            if (!sources.Exists("UnitState", (uint)state)) Fault("UnitState", $"the state {state} ({(int)state}) has no row");
        SharedIds();
        ItemKinds();
        ActionKeys();
        Files();
    }

    // Tables that are searched one after the other share their ids: the later one's row would never be found.
    private void SharedIds()
    {
        foreach (var tables in schema.Bases.Where(b => b.Lookup).Select(b => b.Tables))
            foreach (var id in sources.Rows(tables[0]).Keys.Intersect(sources.Rows(tables[1]).Keys))
                Fault(sources.Rows(tables[1])[id], $"{tables[1]} {id}: {tables[0]} has a row of that id, which hides this one");
    }

    private void ItemKinds()
    {
        foreach (var (id, row) in sources.Rows("Item"))
            if (kinds.TryGetValue(Number(row, "Categry"), out var kind) && !sources.Exists(kind, Number(row, "RelatedId")))
                Fault(row, $"Item {id}, RelatedId: there is no {kind} {Number(row, "RelatedId")}");
    }

    // Models and scenes go by the names of their files, whose case doesn't matter to the game.
    private void Files()
    {
        var files = job.Files("", "*").Select(f => System.IO.Path.GetRelativePath(job.Source, f).Replace('\\', '/')).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var (table, column, pattern) in named)
        {
            foreach (var (id, row) in sources.Rows(table))
            {
                if (!row.Cells.TryGetValue(column, out var cell) || cell.Value.ToString() is not { Length: > 0 } name) continue;
                var file = pattern.Replace("*", name);
                if (!files.Contains(file)) job.Fault(cell.File, cell.Line, $"{table} {id}, {column}: there is no file world/{file}");
            }
        }
    }

    // A model finds its actions by type, group and equipment.
    private void ActionKeys()
    {
        var table = packed.Find(t => t.Name == "ActionConfig")!;
        object? Cell(object?[] row, string name) => row[table.Columns.FindIndex(c => c.Name == name)];
        var keys = new HashSet<(string Model, uint Type, uint Group, uint Equip)>();
        foreach (var row in table.Rows.Where(r => Cell(r, "IsUI") is not 1u))
            foreach (var model in Cell(row, "ModelId") as string[] ?? [])
                if (!keys.Add((model, Value(row, "Type"), Value(row, "Group"), Value(row, "Equip"))))
                    Fault(sources.Rows("Action")[(uint)row[0]!], $"Action {row[0]}: the model '{model}' has another action of this type, group and equipment");

        uint Value(object?[] row, string name) => Cell(row, name) as uint? ?? 0;
    }

    private uint Number(string name) => sources.Constants.TryGetValue($"Game.{name}", out var cell) ? Number(cell) : 0;

    private static uint Number(SourceRow row, string name) => row.Cells.TryGetValue(name, out var cell) ? Number(cell) : 0;

    private static uint Number(Cell cell) => cell.Value.ValueKind == JsonValueKind.Number && cell.Value.TryGetUInt32(out var n) ? n : 0;

    private int Entries(string name) => sources.Constants.TryGetValue($"Game.{name}", out var c) ? c.Value.ToString().Split(',').Length : 0;

    private void Fault(SourceRow row, string text) => job.Fault(row.File, row.Line, text);

    private void Fault(string table, string text) => job.Fault(System.IO.Path.Combine(job.Source, "tables", $"{table}.json"), 1, text);
}
