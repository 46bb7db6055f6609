/*
 * Goes through the constants in the schema's order and makes a line such as "Item.Start:UInt=5"
 * for each that has a valid value. CellReader converts the value, Demand checks it if the constant
 * is required, and Text formats it. A FormatException from any of them becomes a fault at the
 * cell, so the remaining constants are still checked.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>Writes the constants as lines of the sidecar, the text file beside the tables. Reports any that the game needs but that have no value.</summary>
public sealed class ConstantTexts(Job job, SchemaFile schema, TableSources sources, CellReader cells)
{
    public List<string> Lines()
    {
        var lines = new List<string>();
        foreach (var table in schema.Tables)
        {
            foreach (var constant in table.Constants)
            {
                var name = $"{table.Name}.{constant.Name}";
                // An optional constant without a value simply gets no line.
                if (sources.Constants.TryGetValue(name, out var cell)) Line(lines, name, constant, cell);
                else if (constant.Required) job.TableFault(table.Name, $"{name} is missing");
            }
        }
        return lines;
    }

    private void Line(List<string> lines, string name, Constant constant, Cell cell)
    {
        try
        {
            var value = cells.Read(cell, constant.Type, null, constant.Target);
            if (constant.Required) Demand(value, constant);
            lines.Add($"{name}:{constant.Type}={Text(value, constant.Type)}");
        }
        catch (FormatException e)
        {
            job.Fault(cell, $"{name}: {e.Message}");
        }
    }

    private static void Demand(object? value, Constant constant)
    {
        // A boxed value matches a constant only if its type is the same too, so 0 doesn't cover
        // 0u.
        if (value is 0 or 0u or 0f) throw new FormatException("must not be 0");
        if (constant.NotEmpty && value is "" or Array { Length: 0 }) throw new FormatException("must not be empty");
        if (constant.Length is { } length && value is Array list && list.Length != length)
            throw new FormatException($"must have {length} values");
    }

    /// <summary>
    /// A line break would split the constant's line in two.
    /// </summary>
    private static string Text(object? value, CellType type)
    {
        if (value is string text)
            return text.AsSpan().IndexOfAny('\n', '\r') < 0 ? text : throw new FormatException("must be a single line");
        // The invariant culture writes 0.5 with a point on every machine.
        if (value is not Array list) return Convert.ToString(value, CultureInfo.InvariantCulture)!;
        var items = list.Cast<object>().Select(v => Text(v, type)).ToArray();
        // Items are joined with commas, so a comma inside one would look like the start of
        // another.
        if (type == CellType.StrArray && items.Any(i => i.AsSpan().IndexOfAny(",;|") >= 0))
            throw new FormatException("a text in a list may not hold , ; or |");
        return string.Join(',', items);
    }
}
