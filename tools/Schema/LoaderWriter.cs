/*
 * Turns the schema into the text of the partial class ConfigLoader. Write numbers the tables and
 * gives each column a slot in one common array; Describe, Slots, Builder and Setters then put
 * these numbers into the generated code, so they must all use the same Placed. The generated text
 * also calls members that it does not declare itself, such as Lookup, Bind, RowCount and
 * NotLoaded, and breaks if those are renamed.
 */
using System.Collections.Generic;
using System.Linq;

namespace Nerrin.Schema;

/// <summary>Writes the generated half of ConfigLoader: for each table its slots, its record builder and its three setters.</summary>
internal static class LoaderWriter
{
    /// <summary>A table with its number, and the position of its first column among the columns of all tables.</summary>
    private sealed record Placed(TableType Type, int Number, int FirstSlot)
    {
        public string Record => Type.FullName;
    }

    public static Code Write(SchemaFile schema)
    {
        // The first slot is the sum of the column counts before it: tables with 3, 2 and 4 columns
        // start at 0, 3 and 5.
        var tables = schema.Tables.Select((type, i) => new Placed(type, i, schema.Tables.Take(i).Sum(t => t.Columns.Count))).ToList();
        var code = new Code(RecordWriter.Namespace, "System", "System.Collections.Generic", "JqConfig", "JqConfig.Db");
        code.Block("public static partial class ConfigLoader", () =>
        {
            code.Block("private static TableSchema[] DescribeTables() =>", () => tables.ForEach(t => Describe(code, t, schema.Own)), "[", "];");
            code.Line();
            code.Line("/// <summary>Empties the record caches; a record that someone holds stays as it is.</summary>");
            code.Block("public static void ResetCache()", () => tables.ForEach(t => code.Line($"{t.Record}Cache = [];")));
            foreach (var table in tables)
            {
                code.Line();
                Slots(code, table);
                if (table.Type.HasRecords) Builder(code, table);
                // Written even for a table without records, because DescribeTables names the three
                // setters of every table.
                Setters(code, table);
            }
        });
        return code;
    }

    private static void Describe(Code code, Placed table, HashSet<string> own)
    {
        // The schema lists its own columns as "table.column"; those are marked with IsOwn.
        var columns = string.Join(", ", table.Type.Columns.Select(c =>
            $"new(\"{c.Name}\", DataType.{c.Type}{(own.Contains($"{table.Type.Name}.{c.Name}") ? ", IsOwn: true" : "")})"));
        // These names must match the methods that Setters writes.
        var setters = $"Set{table.Record}ColumnIndex, Set{table.Record}IdConst, Set{table.Record}KeyValue";
        code.Line($"new(\"{table.Type.Name}\", {table.Number}, {table.FirstSlot}, {setters}, [{columns}]),");
    }

    private static void Slots(Code code, Placed table)
    {
        var record = table.Record;
        code.Line($"public static ref Table? {record}Table => ref tables[{table.Number}];");
        code.Line($"public static Dictionary<uint, {record}>? {record}Cache;");
        // The property returns a reference, so assigning to it changes the slot itself.
        foreach (var (i, column) in table.Type.Columns.Index())
            code.Line($"public static ref int {record}{column.Name}Index => ref slots[{table.FirstSlot + i}];");
    }

    private static void Builder(Code code, Placed table)
    {
        var record = table.Record;
        if (table.Type.ById)
            code.Line($"public static {record}? Get{record}(uint id) => Lookup({record}Cache, {record}Table, id, Get{record}ByIndex);");
        code.Block($"public static {record} Get{record}ByIndex(int index)", () =>
        {
            code.Line($"var table = {record}Table ?? throw NotLoaded(\"{record}\");");
            // The span covers just this table's columns, so poolIndex[i] belongs to column i of
            // the schema.
            code.Line($"var poolIndex = slots.AsSpan({table.FirstSlot}, {table.Type.Columns.Count});");
            code.Block("return new()", () =>
            {
                foreach (var (i, column) in table.Type.Columns.Index())
                {
                    // The table returns a plain value, which C# does not convert to an enum
                    // without a cast.
                    var cast = column.Enum == null ? "" : $"({record}.{column.Enum})";
                    // A second column LanguageId of type UInt gives "LanguageId =
                    // table.GetUInt(poolIndex[1], index),".
                    code.Line($"{column.Name} = {cast}table.Get{column.Type}(poolIndex[{i}], index),");
                }
            }, close: "};");
        });
    }

    private static void Setters(Code code, Placed table)
    {
        var (record, type) = (table.Record, table.Type);
        code.Block($"private static void Set{record}ColumnIndex(string name, int value)", () =>
        {
            // Without columns the method stays, but with an empty body.
            if (type.Columns.Count == 0) return;
            code.Line($"Bind({table.Number}, name, value);");
            // The row count is set when the Id column is bound, after Bind has run for it.
            code.Line($"if (name == \"Id\") {record}.count = RowCount({table.Number});");
        });
        // Ids take the number as it is, while constants arrive as text and go through the parser
        // of their type, such as Utils.ParseUInt.
        Setter(code, $"Set{record}IdConst(string name, uint value)", record, [.. type.Ids.Select(id => (id, "value"))]);
        Setter(code, $"Set{record}KeyValue(string name, string value)", record,
            [.. type.Constants.Select(c => (c.Name, $"Utils.Parse{c.Type}(null, value)"))]);
    }

    private static void Setter(Code code, string head, string record, List<(string Name, string Value)> fields) =>
        code.Block($"private static void {head}", () =>
        {
            // C# warns about an empty switch, so none is written. In the others a name without a
            // case is ignored.
            if (fields.Count == 0) return;
            code.Block("switch (name)", () => fields.ForEach(f => code.Line($"case \"{f.Name}\": {record}.{f.Name} = {f.Value}; break;")));
        });
}
