using System.Collections.Generic;
using System.Text;

namespace Nerrin.World;

/// <summary>The text file beside the tables: the positions of the columns, the ids that code refers to by name, the constants.</summary>
public static class Sidecar
{
    public static string Write(
        IEnumerable<PackedTable> tables, IEnumerable<KeyValuePair<string, uint>> aliases, IEnumerable<string> constants)
    {
        var text = new StringBuilder("=>PoolIndex\n");
        foreach (var table in tables)
            for (var i = 0; i < table.Columns.Count; i++)
                text.Append($"{table.Name}.{table.Columns[i].Name}:{table.Columns[i].Type}={table.PoolIndex(i)}\n");
        text.Append("=>Alias\n");
        foreach (var (name, id) in aliases) text.Append($"{name}:uint={id}\n");
        text.Append("=>Consts\n");
        foreach (var line in constants) text.Append($"{line}\n");
        return text.ToString();
    }
}
