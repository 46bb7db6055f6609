using System.Collections.Generic;
using System.Linq;
using System.Text;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>Writes what scripts need to share numbers with the client: events, named rows, and the position of each column.</summary>
public static class LuaModules
{
    public static void Write(Job job, SchemaFile schema, List<PackedTable> tables, IEnumerable<KeyValuePair<string, uint>> aliases)
    {
        foreach (var type in schema.Enums.Where(e => !e.IsNested))
            Module(job, type.ShortName, type.Members.Select(m => $"{m.Name} = {m.Value}"));

        Module(job, "Columns", tables.Select(ColumnPlaces));

        // Each table with named rows gets a line such as: Raid = { Home = 1, … }
        var byTable = aliases.GroupBy(alias => alias.Key.Split('.')[0], alias => $"{alias.Key.Split('.')[1]} = {alias.Value}");
        Module(job, "Ids", byTable.Select(ids => Entry(ids.Key, ids)));
    }

    // Where scripts find each column, for example: Skill = { Id = {data type, pool index}, … }
    private static string ColumnPlaces(PackedTable table) =>
        Entry(table.Name, table.Columns.Select((column, i) => $"{column.Name} = {{{(int)column.Type}, {table.PoolIndex(i)}}}"));

    private static string Entry(string name, IEnumerable<string> fields) => $"{name} = {{ {string.Join(", ", fields)} }}";

    private static void Module(Job job, string name, IEnumerable<string> entries)
    {
        var text = new StringBuilder("return {\n");
        foreach (var entry in entries) text.Append($"  {entry},\n");
        job.Write($"LuaScript/Mox/Generated/{name}.lua", text.Append("}\n").ToString());
    }
}
