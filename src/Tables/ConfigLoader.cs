using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using JqConfig;
using JqConfig.Db;

namespace Jq.ConfigGen;

/// <summary>
/// Connects the loaded tables with the record classes. Every column has a slot for its pool index, which is its position among the table's columns of
/// the same type. The slot holds -1 until the sidecar, the text file beside the tables, has given that position. The other half of the class, with
/// everything named after a table, is generated from Tables.schema.
/// </summary>
public static partial class ConfigLoader
{
    private const string Suffix = "Config";

    /// <param name="Name">The table's name in the sidecar, without "Config".</param>
    private sealed record TableSchema(
        string Name,
        int Number,
        int FirstSlot,
        Action<string, int> SetColumnIndex,
        Action<string, uint> SetIdConst,
        Action<string, string> SetKeyValue,
        ColumnSchema[] Columns);

    /// <param name="IsOwn">Whether only our own world has the column.</param>
    private readonly record struct ColumnSchema(string Name, DataType Type, bool IsOwn = false);

    private static readonly TableSchema[] schema = DescribeTables();
    private static readonly Dictionary<string, TableSchema> schemaByName = schema.ToDictionary(t => t.Name);
    private static readonly Table?[] tables = new Table?[schema.Length];
    private static readonly int[] slots = new int[schema.Sum(t => t.Columns.Length)];

    /// <summary>The section of the sidecar that the next lines belong to.</summary>
    public static string cmd = "";

    public static void InitializeFieldIndex()
    {
        Array.Clear(tables);
        Array.Fill(slots, -1);
    }

    /// <summary>Takes a loaded table under its full name. Tables that the game does not know are only for the scripts.</summary>
    public static void SetTable(string? name, Table db)
    {
        if (name == null || !name.EndsWith(Suffix, StringComparison.Ordinal)) return;
        if (schemaByName.TryGetValue(name[..^Suffix.Length], out var table)) tables[table.Number] = db;
    }

    /// <summary>Reads one line of the sidecar.</summary>
    public static void Process(string? line0)
    {
        if (string.IsNullOrEmpty(line0) || line0[0] == '#') return;
        if (line0.StartsWith("=>", StringComparison.Ordinal))
        {
            cmd = line0[2..];
            return;
        }
        var line = NameTypeValue.Parse(line0);
        switch (cmd)
        {
            case "PoolIndex": SetColumnIndex(line.name, int.Parse(line.value, CultureInfo.InvariantCulture)); break;
            case "Alias": SetIdConst(line.name, uint.Parse(line.value, CultureInfo.InvariantCulture)); break;
            case "Consts": SetConstValue(line.name, line.value); break;
        }
    }

    public static void SetColumnIndex(string name, int value) => Route(name, out var column)?.SetColumnIndex(column, value);
    public static void SetIdConst(string name, uint value) => Route(name, out var id)?.SetIdConst(id, value);
    public static void SetConstValue(string name, string value) => Route(name, out var constant)?.SetKeyValue(constant, value);

    /// <summary>Adds the columns that are our own to other people's tables, which lack them. They read as if no row set them.</summary>
    public static void AddOwnColumns()
    {
        foreach (var table in schema)
        {
            if (tables[table.Number] is not { } loaded) continue;
            foreach (var (name, type, _) in table.Columns.Where(column => column.IsOwn && !loaded.columnList.Exists(other => other.name == column.Name)))
            {
                loaded.AddColumn(name, type);
                table.SetColumnIndex(name, loaded.columnList[^1].poolIndex);
            }
        }
    }

    /// <summary>Warns of every column that the game needs and the loaded files lack. Returns how many there are.</summary>
    public static int CheckColumnIndex()
    {
        var missing = MissingColumns();
        foreach (var column in missing) Logger.Warn($"缺列: {column}");
        return missing.Count;
    }

    /// <summary>The columns that are missing, of another type, or not where the sidecar says, such as "SkillConfig.Range".</summary>
    public static List<string> MissingColumns()
    {
        var missing = new List<string>();
        foreach (var table in schema)
        {
            var slot = table.FirstSlot;
            foreach (var (name, type, _) in table.Columns)
            {
                var poolIndex = slots[slot++];
                if (tables[table.Number]?.CheckColumn(name, type, poolIndex) != true) missing.Add($"{table.Name}{Suffix}.{name}");
            }
        }
        return missing;
    }

    // Splits a name: "Skill.Id" gives the table and the key, and further parts are dropped. An unknown table is no error.
    private static TableSchema? Route(string name, out string key)
    {
        var parts = name.Split('.');
        var table = schemaByName.GetValueOrDefault(parts[0]);
        if (table != null && parts.Length == 1) throw new FormatException($"'{name}' names a table, but nothing in it");
        key = parts.Length > 1 ? parts[1] : "";
        return table;
    }

    private static void Bind(int table, string column, int poolIndex)
    {
        var index = Array.FindIndex(schema[table].Columns, c => c.Name == column);
        if (index >= 0) slots[schema[table].FirstSlot + index] = poolIndex;
    }

    // A table that is missing from the file has no rows. The column check then names it.
    private static int RowCount(int table) => tables[table]?.Size ?? 0;

    private static T? Lookup<T>(Dictionary<uint, T>? cache, Table? table, uint id, Func<int, T> build) where T : class
    {
        if (cache == null) return null;
        if (cache.TryGetValue(id, out var record)) return record;
        var row = table?.GetIndex(id) ?? -1;
        return row < 0 ? null : cache[id] = build(row);
    }

    private static InvalidOperationException NotLoaded(string table) => new($"{table} is not loaded");
}
