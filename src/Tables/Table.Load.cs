using System;
using System.Collections.Generic;
using System.IO;

namespace JqConfig.Db;

public partial class Table
{
    /// <summary>Reads a whole table file: its tables by name. A damaged file gives no tables, only the failure.</summary>
    public static Dictionary<string, Table> LoadTables(IReader stm)
    {
        var tables = new Dictionary<string, Table>();
        stm.ReadInt(); // the packer's format number, for people who look into the file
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

        // In the order of the data types.
        Columns(reader, boolPool, 1, r => r.ReadBool());
        Numbers(reader, intPool, 4);
        Numbers(reader, uintPool, 4);
        Numbers(reader, longPool, 8);
        Numbers(reader, ulongPool, 8);
        Numbers(reader, floatPool, 4);
        Columns(reader, strPool, 4, r => pool.GetString(r.ReadInt()));
        Columns(reader, vecPool, 4, r => pool.GetVector(r.ReadInt()));
        Columns(reader, boolArrayPool, 6, r => pool.GetBoolArray(r.ReadSlice()));
        Columns(reader, intArrayPool, 6, r => pool.GetIntArray(r.ReadSlice()));
        Columns(reader, uintArrayPool, 6, r => pool.GetUIntArray(r.ReadSlice()));
        Columns(reader, longArrayPool, 6, r => pool.GetLongArray(r.ReadSlice()));
        Columns(reader, ulongArrayPool, 6, r => pool.GetULongArray(r.ReadSlice()));
        Columns(reader, floatArrayPool, 6, r => pool.GetSingleArray(r.ReadSlice()));
        Columns(reader, strArrayPool, 6, r => pool.GetStringArray(r.ReadSlice()));
        Columns(reader, vecArrayPool, 6, r => pool.GetVectorArray(r.ReadSlice()));
    }

    private void Columns<T>(IReader reader, List<T[]> columns, int cellSize, Func<IReader, T> read)
    {
        for (var count = reader.ReadInt(); count > 0; count--)
        {
            var column = reader.NewArray<T>(size, cellSize);
            for (var row = 0; row < column.Length; row++) column[row] = read(reader);
            columns.Add(column);
        }
    }

    private void Numbers<T>(IReader reader, List<T[]> columns, int cellSize) where T : unmanaged
    {
        for (var count = reader.ReadInt(); count > 0; count--)
        {
            var column = reader.NewArray<T>(size, cellSize);
            reader.ReadValues<T>(column);
            columns.Add(column);
        }
    }
}
