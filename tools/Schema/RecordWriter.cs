using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace Nerrin.Schema;

/// <summary>Writes the record class of a table, with its named ids, constants and lookups.</summary>
public sealed class RecordWriter(SchemaFile schema)
{
    private readonly StringBuilder text = new("#nullable enable\nnamespace Jq.ConfigGen;\n\n");

    public string Table(TableType table)
    {
        var record = table.Name + "Config";
        var parent = schema.BaseOf(table);
        var inherited = parent == null ? [] : schema.Shared(parent).Select(c => c.Name).ToHashSet();

        text.Append($"public partial class {record}{(parent == null ? "" : $" : {parent.Name}Config")}\n{{\n");
        foreach (var id in table.Ids) Line($"public static uint {id};");
        foreach (var constant in table.Constants) Line(CSharp.Static(constant));
        if (table.Columns.Count > 0) Line("public static int count;");
        if (table.HasRecords) Fields(table.Columns.Where(c => !inherited.Contains(c.Name)));
        if (table.ById) Lookup(record, parent is { Lookup: true } ? "new " : "");
        if (table.ByRow) Line($"public static {record} GetConfigByIndex(int index) => ConfigLoader.Get{record}ByIndex(index);");
        Enums(table.Name);
        return text.Append("}\n").ToString();
    }

    public string Base(BaseRecord record)
    {
        text.Append($"public partial class {record.Name}Config\n{{\n");
        Fields(schema.Shared(record));
        if (record.Lookup)
        {
            var lookups = string.Join(" ?? ", record.Tables.Select((t, i) => $"{(i == 0 ? $"({record.Name}Config?)" : "")}{t}Config.GetConfig(id)"));
            Line($"public static {record.Name}Config? GetConfig(uint id) => {lookups};");
        }
        return text.Append("}\n").ToString();
    }

    private void Fields(IEnumerable<Column> columns)
    {
        foreach (var c in columns) Line(CSharp.Field(c.Name, c.Type, c.Enum));
    }

    private void Lookup(string record, string hides)
    {
        Line("/// <summary>The row with this id, or null. The record is shared until the caches are reset: change nothing in it.</summary>");
        Line($"public static {hides}{record}? GetConfig(uint id) => ConfigLoader.Get{record}(id);");
    }

    private void Enums(string table)
    {
        foreach (var type in schema.Enums.Where(e => e.Tables.Contains(table)))
            text.Append(EnumWriter.Body(type, type.Name, "    "));
    }

    private void Line(string line) => text.Append("    ").Append(line).Append('\n');
}
