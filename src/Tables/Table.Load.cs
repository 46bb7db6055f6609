using System;
using System.Collections.Generic;
using System.IO;
using System.Runtime.CompilerServices;

namespace JqConfig.Db;

using Vector3 = Zr.Game.Vector3;

public partial class Table
{
    /// <summary>Reads a whole table file: its tables by name. A damaged file gives no tables, only the failure.</summary>
    public static Dictionary<string, Table> LoadTables(IReader stm)
    {
        var tables = new Dictionary<string, Table>();
        stm.ReadInt(); // the packer's format number, for people who inspect the file
        for (var count = stm.ReadInt(); count > 0; count--)
        {
            var table = new Table(stm.ReadString(), stm.ReadInt());
            try
            {
                table.Load(stm);
                table.InitIdRanges();
            }
            catch (Exception e)
            {
                throw new InvalidDataException($"table {table.Name}: {e.Message}", e);
            }
            tables[table.Name] = table;
        }
        return tables;
    }

    public void Load(IReader reader)
    {
        var pool = new Pool();
        pool.Read(reader);
        for (var count = reader.ReadInt(); count > 0; count--)
            columnList.Add(new(reader.ReadString(), (DataType)reader.ReadInt(), reader.ReadInt()));

        // The file has the columns in the order of the data types.
        Columns<byte, bool>(reader, boolPool, b => b != 0);
        Columns(reader, intPool);
        Columns(reader, uintPool);
        Columns(reader, longPool);
        Columns(reader, ulongPool);
        Columns(reader, floatPool);
        Columns<int, string?>(reader, strPool, pool.GetString);
        Columns<int, Vector3>(reader, vecPool, pool.GetVector);
        Columns<Slice, JqArray<bool>>(reader, boolArrayPool, pool.GetBoolArray);
        Columns<Slice, JqArray<int>>(reader, intArrayPool, pool.GetIntArray);
        Columns<Slice, JqArray<uint>>(reader, uintArrayPool, pool.GetUIntArray);
        Columns<Slice, JqArray<long>>(reader, longArrayPool, pool.GetLongArray);
        Columns<Slice, JqArray<ulong>>(reader, ulongArrayPool, pool.GetULongArray);
        Columns<Slice, JqArray<float>>(reader, floatArrayPool, pool.GetSingleArray);
        Columns<Slice, JqArray<string>>(reader, strArrayPool, pool.GetStringArray);
        Columns<Slice, JqArray<Vector3>>(reader, vecArrayPool, pool.GetVectorArray);
    }

    // Reads columns whose cells are stored in the file as in memory.
    private void Columns<T>(IReader reader, List<T[]> columns) where T : unmanaged
    {
        for (var count = ReadColumnCount(reader); count > 0; count--) columns.Add(Column<T>(reader));
    }

    private void Columns<TStored, T>(IReader reader, List<T[]> columns, Converter<TStored, T> cell) where TStored : unmanaged
    {
        for (var count = ReadColumnCount(reader); count > 0; count--) columns.Add(Array.ConvertAll(Column<TStored>(reader), cell));
    }

    // The number of columns of one type. It is checked against the list of columns: those without rows take no bytes, so with a damaged
    // number the reading would never end.
    private int ReadColumnCount(IReader reader)
    {
        var count = reader.ReadInt();
        if (size == 0 && count > columnList.Count) throw new InvalidDataException($"{count} columns, where {columnList.Count} are listed");
        return count;
    }

    private T[] Column<T>(IReader reader) where T : unmanaged
    {
        var column = reader.NewArray<T>(size, Unsafe.SizeOf<T>());
        reader.ReadValues<T>(column);
        return column;
    }
}
