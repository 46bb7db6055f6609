using System;
using System.Linq;
using System.Text;

namespace Nerrin.Schema;

/// <summary>Writes the generated half of ConfigLoader: slots, record builders, binders, resets.</summary>
public static class LoaderWriter
{
    public static string File(SchemaFile schema)
    {
        var text = new StringBuilder("#nullable enable\nusing System;\nusing System.Collections.Generic;\nusing JqConfig;\nusing JqConfig.Db;\n\n"
            + "namespace Jq.ConfigGen;\n\npublic static partial class ConfigLoader\n{\n");
        // A class of its own: the other half's fields need it, whichever file the compiler takes first.
        text.Append("    private static class Schema\n    {\n        public static readonly TableSchema[] Tables =\n        [\n");
        foreach (var t in schema.Tables)
            text.Append($"            new(\"{t.Name}\", [{string.Join(", ", t.Columns.Select(c => $"new(\"{c.Name}\", DataType.{c.Type})"))}]),\n");
        text.Append("        ];\n    }\n\n");

        var slot = 0;
        for (var i = 0; i < schema.Tables.Count; i++)
        {
            Table(text, schema.Tables[i], i, slot);
            slot += schema.Tables[i].Columns.Count;
        }
        Router(text, schema, "BindColumn", "int", "ColumnIndex", _ => true);
        Router(text, schema, "BindId", "uint", "IdConst", t => t.Ids.Count > 0);
        Router(text, schema, "BindConstant", "string", "KeyValue", t => t.Constants.Count > 0);

        text.Append("    /// <summary>Empties the record caches; a record that someone holds stays as it is.</summary>\n    public static void ResetCache()\n    {\n");
        foreach (var t in schema.Tables) text.Append($"        {t.Name}ConfigCache = [];\n");
        text.Append("        UnitStateConfig.DropMatrix();\n    }\n}\n");
        return text.ToString();
    }

    private static void Table(StringBuilder text, TableType t, int index, int slot)
    {
        var record = t.Name + "Config";
        text.Append($"    public static ref Table? {record}Table => ref tables[{index}];\n");
        text.Append($"    public static Dictionary<uint, {record}>? {record}Cache;\n");
        for (var i = 0; i < t.Columns.Count; i++)
            text.Append($"    public static ref int {record}{t.Columns[i].Name}Index => ref slots[{slot + i}];\n");
        if (t.HasRecords) Builder(text, t, record, slot);
        if (t.ById)
            text.Append($"    public static {record}? Get{record}(uint id) => Lookup({record}Cache, {record}Table, id, Get{record}ByIndex);\n");

        text.Append($"    private static void Set{record}ColumnIndex(string name, int value)");
        text.Append(t.Columns.Count == 0 ? " { }\n" : $"\n    {{\n        if (Bind({index}, {slot}, name, value)) {record}.count = RowCount({index});\n    }}\n");
        if (t.Ids.Count > 0)
            Setter(text, $"Set{record}IdConst(string name, uint value)", t.Ids.Select(id => (id, $"{record}.{id} = value")));
        if (t.Constants.Count > 0)
            Setter(text, $"Set{record}KeyValue(string name, string value)",
                t.Constants.Select(c => (c.Name, $"{record}.{c.Name} = Utils.Parse{c.Type}(null, value)")));
        text.Append('\n');
    }

    private static void Builder(StringBuilder text, TableType t, string record, int slot)
    {
        text.Append($"    public static {record} Get{record}ByIndex(int index)\n    {{\n");
        text.Append($"        var t = {record}Table ?? throw NotLoaded(\"{record}\");\n");
        text.Append($"        var s = slots.AsSpan({slot}, {t.Columns.Count});\n        return new()\n        {{\n");
        for (var i = 0; i < t.Columns.Count; i++)
        {
            var c = t.Columns[i];
            var cast = c.Enum == null ? "" : $"({record}.{c.Enum})";
            text.Append($"            {c.Name} = {cast}t.Get{c.Type}(s[{i}], index),\n");
        }
        text.Append("        };\n    }\n");
    }

    private static void Setter(StringBuilder text, string head, System.Collections.Generic.IEnumerable<(string Name, string Action)> cases)
    {
        text.Append($"    private static void {head}\n    {{\n        switch (name)\n        {{\n");
        foreach (var (name, action) in cases) text.Append($"            case \"{name}\": {action}; break;\n");
        text.Append("        }\n    }\n");
    }

    private static void Router(StringBuilder text, SchemaFile schema, string name, string type, string family, Func<TableType, bool> has)
    {
        text.Append($"    private static void {name}(string table, string name, {type} value)\n    {{\n        switch (table)\n        {{\n");
        foreach (var t in schema.Tables.Where(has))
            text.Append($"            case \"{t.Name}\": Set{t.Name}Config{family}(name, value); break;\n");
        text.Append("        }\n    }\n\n");
    }
}
