using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using JqConfig;
using JqConfig.Db;

namespace Jq.ConfigGen;

/// <summary>
/// Connects the loaded tables with the record classes. The generated half holds a slot for every column; a slot keeps the
/// column's pool index, or -1 until the sidecar binds it.
/// </summary>
public static partial class ConfigLoader
{
    private sealed record TableSchema(string Name, ColumnSchema[] Columns);

    private readonly record struct ColumnSchema(string Name, DataType Type);

    private static readonly TableSchema[] schema = Schema.Tables;
    private static readonly Table?[] tables = new Table?[schema.Length];
    private static readonly int[] slots = new int[schema.Sum(t => t.Columns.Length)];
    private static readonly Dictionary<string, int> tableNumbers = schema.Select((t, i) => (t.Name, i)).ToDictionary(t => t.Name, t => t.i);

    /// <summary>The section of the sidecar that the next lines belong to.</summary>
    public static string cmd = "";

    public static void InitializeFieldIndex()
    {
        Array.Clear(tables);
        Array.Fill(slots, -1);
    }

    /// <summary>Takes a table under its full name; one that the game does not know stays with the scripts.</summary>
    public static void SetTable(string name, Table db)
    {
        if (name.EndsWith("Config", StringComparison.Ordinal) && tableNumbers.TryGetValue(name[..^6], out var number)) tables[number] = db;
    }

    /// <summary>Handles one line of the sidecar.</summary>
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

    public static void SetColumnIndex(string name, int value)
    {
        if (Split(name, out var table, out var column)) BindColumn(table, column, value);
    }

    public static void SetIdConst(string name, uint value)
    {
        if (Split(name, out var table, out var id)) BindId(table, id, value);
    }

    public static void SetConstValue(string name, string value)
    {
        if (Split(name, out var table, out var constant)) BindConstant(table, constant, value);
    }

    /// <summary>Warns of every column that the game needs and the loaded files lack, and counts them.</summary>
    public static int CheckColumnIndex()
    {
        var missing = MissingColumns();
        foreach (var column in missing) Logger.Warn($"缺列: {column}");
        return missing.Count;
    }

    public static List<string> MissingColumns()
    {
        var missing = new List<string>();
        var slot = 0;
        for (var i = 0; i < schema.Length; i++)
        {
            foreach (var column in schema[i].Columns)
            {
                var poolIndex = slots[slot++];
                if (tables[i]?.CheckColumn(column.Name, column.Type, poolIndex) != true) missing.Add($"{schema[i].Name}Config.{column.Name}");
            }
        }
        return missing;
    }

    /// <summary>The pool index of a column, for code that walks columns by name.</summary>
    internal static int PoolIndex(string table, string column)
    {
        var number = tableNumbers[table];
        var first = schema.Take(number).Sum(t => t.Columns.Length);
        return slots[first + Array.FindIndex(schema[number].Columns, c => c.Name == column)];
    }

    // "Skill.Id" gives both parts; further parts are dropped. A table that the game does not know is no error.
    private static bool Split(string name, out string table, out string key)
    {
        var parts = name.Split('.');
        (table, key) = (parts[0], parts.Length > 1 ? parts[1] : "");
        if (!tableNumbers.ContainsKey(table)) return false;
        return parts.Length > 1 ? true : throw new FormatException($"'{name}' names a table, but nothing in it");
    }

    // True for the id column, which also brings the number of rows.
    private static bool Bind(int table, int firstSlot, string name, int value)
    {
        var column = Array.FindIndex(schema[table].Columns, c => c.Name == name);
        if (column >= 0) slots[firstSlot + column] = value;
        return column >= 0 && name == "Id";
    }

    // A table that the file lacks counts no rows; the column check then names it.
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
