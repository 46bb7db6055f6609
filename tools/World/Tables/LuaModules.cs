using System.Collections.Generic;
using System.Linq;
using System.Text;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>Writes what scripts need to share numbers with the client: events, named rows, and where each column lies.</summary>
public static class LuaModules
{
    public static void Write(Job job, SchemaFile schema, List<PackedTable> tables, IEnumerable<KeyValuePair<string, uint>> aliases)
    {
        foreach (var type in schema.Enums.Where(e => e.Tables.Length == 0))
            Module(job, type.Name[(type.Name.LastIndexOf('.') + 1)..], type.Members.Select(m => $"{m.Name} = {m.Value}"));

        // Skill = { Id = { data type, pool index }, … }
        Module(job, "Columns", tables.Select(t => $"{t.Name[..^6]} = {{ {string.Join(", ",
            t.Columns.Select((c, i) => $"{c.Name} = {{{(int)c.Type}, {t.PoolIndex(i)}}}"))} }}"));

        Module(job, "Ids", aliases.GroupBy(a => a.Key.Split('.')[0]).Select(g =>
            $"{g.Key} = {{ {string.Join(", ", g.Select(a => $"{a.Key.Split('.')[1]} = {a.Value}"))} }}"));
    }

    private static void Module(Job job, string name, IEnumerable<string> entries)
    {
        var text = new StringBuilder("return {\n");
        foreach (var entry in entries) text.Append($"  {entry},\n");
        job.Write($"LuaScript/Mox/Generated/{name}.lua", text.Append("}\n").ToString());
    }
}
