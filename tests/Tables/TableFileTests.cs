/*
 * Checks the binary table format from both sides: TableWriter.Write must give the known bytes, and
 * Table.LoadTables, called through Load, must read them back. Further tests cover each cell type,
 * columns added after loading, damaged files and the lookup of ids in IdRange. They share the
 * sample bytes, so a test that changes them must work on a copy.
 */
using System;
using System.Collections.Generic;
using System.IO;
using JqConfig;
using JqConfig.Db;
using Nerrin.Schema;
using Nerrin.World;
using Xunit;

namespace Nerrin.Tables.Tests;

using Vector3 = Zr.Game.Vector3;

public sealed class TableFileTests
{
    /// <summary>
    /// The order matters: both are UInt columns, so Id is number 0 and LanguageId number 1 among
    /// them.
    /// </summary>
    private static readonly List<Column> idAndText = [new("Id", CellType.UInt), new("LanguageId", CellType.UInt)];

    // The table "ErrorCodeConfig" with the row 115 → 1002597.
    private static readonly byte[] sample = Convert.FromHexString(
        "0100000001000000" + "0F4572726F72436F6465436F6E666967" + "01000000" + new string('0', 72)
        + "02000000" + "024964" + "0300000000000000" + "0A4C616E67756167654964" + "0300000001000000"
        + new string('0', 16) + "02000000" + "73000000" + "654C0F00" + new string('0', 104));

    [Fact]
    public void The_packer_writes_the_known_bytes() =>
        Assert.Equal(sample, TableWriter.Write([new("ErrorCode", idAndText, [[115u, 1002597u]])]));

    [Fact]
    public void The_known_bytes_can_be_read()
    {
        var table = Load(sample)["ErrorCodeConfig"];
        Assert.Equal(1, table.Size);
        // The first argument counts the columns of that type alone, the second is a row. GetIndex
        // turns the id 115 into its row.
        Assert.Equal(1002597u, table.GetUInt(1, table.GetIndex(115)));
        Assert.True(table.CheckColumn("LanguageId", DataType.UInt, 1));
        Assert.False(table.CheckColumn("languageId", DataType.UInt, 1));
    }

    [Fact]
    public void Every_type_is_read_back_as_it_was_written()
    {
        var types = Enum.GetValues<CellType>();
        var columns = new List<Column> { idAndText[0] };
        // Adds one column for each cell type in the order of the enum, so the values in full must
        // follow that same order after the Id. A new cell type needs a value there too.
        foreach (var type in types) columns.Add(new(type.ToString(), type));
        object?[] full =
        [
            7u, true, -1, uint.MaxValue, long.MinValue, ulong.MaxValue, 0.1f, "héros", new Vector3(1, 2, 3),
            new[] { true, false }, new[] { -5 }, new[] { 1u, 2u, 3u }, new[] { 1L }, new[] { 2UL },
            new[] { 0.5f, 0.5f }, new[] { "a", "" }, new[] { Vector3.One, Vector3.Up },
        ];
        // Row 0 has no value in any cell, row 1 has one in every cell. The checks below read row 1
        // first and then the defaults of row 0.
        var table = Load(TableWriter.Write([new("T", columns, [new object?[types.Length + 1], full])]))["TConfig"];

        Assert.Equal("héros", table.GetStr(0, 1));
        Assert.Equal(ulong.MaxValue, table.GetULong(0, 1));
        Assert.Equal(new Vector3(1, 2, 3), table.GetVector(0, 1));
        Assert.Equal([1u, 2u, 3u], table.GetUIntArray(0, 1).ToArray());
        Assert.Equal(["a", ""], table.GetStrArray(0, 1).ToArray());
        Assert.Equal([0.5f, 0.5f], table.GetFloatArray(0, 1).ToArray());
        Assert.Null(table.GetStr(0, 0));
        Assert.Equal(Vector3.Zero, table.GetVector(0, 0));
        // Reading an unset array twice gives the very same object, so it costs no new array each
        // time.
        Assert.Same(table.GetUIntArray(0, 0).ToArray(), table.GetUIntArray(0, 0).ToArray());
        // A column below 0 and a row past the last one, here 2 of 2, are refused with an exception
        // and not read as defaults.
        Assert.Throws<InvalidOperationException>(() => table.GetUInt(-1, 0));
        Assert.Throws<InvalidOperationException>(() => table.GetUInt(0, 2));
    }

    [Fact]
    public void A_column_that_the_file_lacks_can_be_added_as_if_no_row_had_set_it()
    {
        var table = Load(sample)["ErrorCodeConfig"];
        table.AddColumn("Marked", DataType.Bool);
        table.AddColumn("Level", DataType.UInt);
        table.AddColumn("Shares", DataType.FloatArray);
        // The file already has two UInt columns, so the new one is number 2, while Marked and
        // Shares are the first of their types and get 0.
        Assert.True(table.CheckColumn("Level", DataType.UInt, 2));
        Assert.Equal((false, 0u), (table.GetBool(0, 0), table.GetUInt(2, 0)));
        Assert.Empty(table.GetFloatArray(0, 0).ToArray());
        Assert.Equal(1002597u, table.GetUInt(1, 0));
    }

    [Fact]
    public void A_damaged_file_is_refused_without_using_much_memory()
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        foreach (var good in new[] { sample, TableWriter.Write([new("Empty", idAndText, [])]) })
        {
            // Every shortened file must fail, even if just the last byte is gone.
            for (var cut = 0; cut < good.Length; cut++)
                Assert.True(Record.Exception(() => Load(good[..cut])) is InvalidDataException or EndOfStreamException, $"cut at {cut}");
            // Stops early enough for four bytes to fit, since TryWriteBytes would otherwise change
            // nothing.
            for (var at = 8; at < good.Length - 4; at++)
            {
                var damaged = (byte[])good.Clone();
                // Read as a count or length this asks for about two billion items, so the reader
                // must compare it with the data before it allocates. Where it lands in a plain
                // value the file may still load, which is why no fault is accepted too.
                BitConverter.TryWriteBytes(damaged.AsSpan(at), 0x7FFFFFF0);
                var fault = Record.Exception(() => Load(damaged));
                Assert.True(fault is null or InvalidDataException or EndOfStreamException, $"damaged at {at}");
            }
        }
        // The limit covers all the loads above together, with the copies and exceptions, on this
        // thread.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 50_000_000);
    }

    [Fact]
    public void Ids_are_found_through_their_runs()
    {
        // The runs are 5 to 7 and 10 to 11. An index is the place in the whole list, so 10 gives
        // 3, and 8, in the gap, gives -1.
        var runs = IdRange.Build([5, 6, 7, 10, 11]);
        Assert.Equal(2, runs!.Length);
        uint[] ids = [4, 5, 6, 8, 10, 11, 12, uint.MaxValue];
        Assert.Equal([-1, 0, 1, -1, 3, 4, -1, -1], Array.ConvertAll(ids, id => IdRange.GetIndex(runs, id)));
        // One past this id does not fit in a uint, so the end of a run must not be computed that
        // way.
        Assert.Equal(0, IdRange.GetIndex(IdRange.Build([uint.MaxValue]), uint.MaxValue));
        Assert.Null(IdRange.Build([]));
        // Ids must strictly ascend, so a repeated id is refused like a falling one.
        Assert.Throws<InvalidOperationException>(() => IdRange.Build([3, 3]));
        Assert.Throws<InvalidOperationException>(() => IdRange.Build([3, 2]));
    }

    private static Dictionary<string, Table> Load(byte[] data) => Table.LoadTables(new DataReader(new MemoryStream(data)));
}
