/*
 * Lays out all tables in one byte array: a format number, the number of tables, then table after
 * table. Cells go to a buffer of their own, grouped by column type, while strings, vectors and
 * arrays go to a pool and leave only numbers in the cells. A reader has to take everything in
 * exactly this order.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using Nerrin.Schema;

namespace Nerrin.World;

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
        file.Write(table.Name + "Config");
        file.Write(table.Rows.Count);

        // The cells come last in the file but are laid out first, since that fills the pool of shared values.
        using var cells = new MemoryStream();
        var pool = new PoolWriter();
        using (var sections = new BinaryWriter(cells, Encoding.UTF8, leaveOpen: true))
        {
            // Types go by their enum number, and one without columns still writes a count of 0, so
            // sections are known by position. Two Int columns and three rows give the count 2,
            // three cells of the first column, then three of the second. A new type must lie
            // within these bounds to be written.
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
        // BaseStream flushes the writer first, so the cells land right after the column list.
        cells.WriteTo(file.BaseStream);
    }

    /// <summary>
    /// Null becomes false or zero. The casts unbox, so the value must have the column's exact type:
    /// a boxed int in a UInt column throws.
    /// </summary>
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
