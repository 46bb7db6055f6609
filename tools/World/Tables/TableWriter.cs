using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Runtime.InteropServices;
using System.Text;
using Nerrin.Schema;

namespace Nerrin.World;

using Vector3 = Zr.Game.Vector3;

/// <summary>Writes tables in the layout that the game reads: per table its shared values, its columns, their cells.</summary>
public static class TableWriter
{
    private const int Format = 1;

    public static byte[] Write(IReadOnlyCollection<PackedTable> tables)
    {
        using var stream = new MemoryStream();
        using var file = new BinaryWriter(stream, new UTF8Encoding(false));
        file.Write(Format);
        file.Write(tables.Count);
        foreach (var table in tables) Write(file, table);
        file.Flush();
        return stream.ToArray();
    }

    private static void Write(BinaryWriter file, PackedTable table)
    {
        file.Write(table.Name);
        file.Write(table.Rows.Count);

        // The cells are laid out first, since that fills the pool.
        using var cells = new MemoryStream();
        var pool = new PoolWriter();
        using (var sections = new BinaryWriter(cells, Encoding.UTF8, leaveOpen: true))
        {
            for (var type = CellType.Bool; type <= CellType.VectorArray; type++)
            {
                var columns = Enumerable.Range(0, table.Columns.Count).Where(i => table.Columns[i].Type == type).ToArray();
                sections.Write(columns.Length);
                foreach (var column in columns)
                    foreach (var row in table.Rows) Cell(sections, pool, type, row[column]);
            }
        }
        pool.Write(file);
        file.Write(table.Columns.Count);
        for (var i = 0; i < table.Columns.Count; i++)
        {
            file.Write(table.Columns[i].Name);
            file.Write((int)table.Columns[i].Type);
            file.Write(table.PoolIndex(i));
        }
        cells.WriteTo(file.BaseStream);
    }

    private static void Cell(BinaryWriter file, PoolWriter pool, CellType type, object? value)
    {
        switch (type)
        {
            case CellType.Bool: file.Write((bool)(value ?? false)); break;
            case CellType.Int: file.Write((int)(value ?? 0)); break;
            case CellType.UInt: file.Write((uint)(value ?? 0u)); break;
            case CellType.Long: file.Write((long)(value ?? 0L)); break;
            case CellType.ULong: file.Write((ulong)(value ?? 0UL)); break;
            case CellType.Float: file.Write((float)(value ?? 0f)); break;
            case CellType.Str or CellType.Vector: file.Write(pool.Single(value)); break;
            default:
                var (start, length) = pool.Run((Array?)value);
                file.Write(start);
                file.Write(length);
                break;
        }
    }
}

/// <summary>Collects the values that cells refer to; equal ones are stored once.</summary>
internal sealed class PoolWriter
{
    // In the order of the file, the unused list of doubles among them.
    private readonly List<object>[] lists = [.. Enumerable.Range(0, 9).Select(_ => new List<object>())];
    private readonly Dictionary<string, int> known = [];

    public int Single(object? value) => value == null ? -1 : Place(ListOf(value.GetType()), [value]);

    public (int Start, ushort Length) Run(Array? values) =>
        values == null || values.Length == 0 ? (0, (ushort)0)
        : (Place(ListOf(values.GetType().GetElementType()!), [.. values.Cast<object>()]), checked((ushort)values.Length));

    private int Place(int list, object[] values)
    {
        var key = $"{list}:{string.Concat(values.Select(Key).Select(k => $"{k.Length}:{k}"))}";
        if (known.TryGetValue(key, out var start)) return start;
        start = known[key] = lists[list].Count;
        lists[list].AddRange(values);
        return start;
    }

    // By bits: vectors compare with a tolerance, and numbers print in the machine's way.
    private static string Key(object value) => value switch
    {
        string s => s,
        Vector3 v => Convert.ToHexString(MemoryMarshal.AsBytes(new ReadOnlySpan<Vector3>(in v))),
        float f => BitConverter.SingleToInt32Bits(f).ToString(System.Globalization.CultureInfo.InvariantCulture),
        _ => Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture)!,
    };

    private static readonly Type[] order =
        [typeof(uint), typeof(int), typeof(long), typeof(ulong), typeof(float), typeof(double), typeof(bool), typeof(Vector3), typeof(string)];

    private static int ListOf(Type type) => Array.IndexOf(order, type);

    public void Write(BinaryWriter file)
    {
        foreach (var list in lists)
        {
            file.Write(list.Count);
            foreach (var value in list)
            {
                switch (value)
                {
                    case uint v: file.Write(v); break;
                    case int v: file.Write(v); break;
                    case long v: file.Write(v); break;
                    case ulong v: file.Write(v); break;
                    case float v: file.Write(v); break;
                    case bool v: file.Write(v); break;
                    case string v: file.Write(v); break;
                    case Vector3 v: file.Write(v.X); file.Write(v.Y); file.Write(v.Z); break;
                }
            }
        }
    }
}
