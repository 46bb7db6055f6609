/*
 * Stores a table by columns and finds its cells by pool index and row. Load fills columnList and
 * the lists of columns, and InitIdRanges then indexes the ids, which GetIndex needs to turn an id
 * into a row. A caller passes that row, with the pool index of a column, to the getter for the
 * column's type. AddColumn appends further columns to the same lists, so they are read in the same
 * way as those from the file.
 */
using System;
using System.Collections.Generic;

namespace JqConfig.Db;

using Vector3 = Zr.Game.Vector3;

public interface ITableReadOnly;

/// <summary>
/// One table in memory: per data type a list of columns, each an array with a cell for every row. A column's place in its
/// list is its pool index. Nothing changes after loading.
/// </summary>
public partial class Table(string name, int size) : ITableReadOnly
{
    /// <summary>
    /// The pool index counts only within the columns of one type, so a bool column and an int
    /// column can both have index 0. Name and type are needed to tell which is meant.
    /// </summary>
    public sealed record ColumnInfo(string name, DataType type, int poolIndex);

    /// <summary>
    /// The outer index is the column and the inner one the row. Load has already resolved texts,
    /// vectors and lists through the Pool, so these cells hold values and not references into it.
    /// </summary>
    private readonly List<bool[]> boolPool = [];
    private readonly List<int[]> intPool = [];
    private readonly List<uint[]> uintPool = [];
    private readonly List<long[]> longPool = [];
    private readonly List<ulong[]> ulongPool = [];
    private readonly List<float[]> floatPool = [];
    private readonly List<string?[]> strPool = [];
    private readonly List<Vector3[]> vecPool = [];
    private readonly List<JqArray<bool>[]> boolArrayPool = [];
    private readonly List<JqArray<int>[]> intArrayPool = [];
    private readonly List<JqArray<uint>[]> uintArrayPool = [];
    private readonly List<JqArray<long>[]> longArrayPool = [];
    private readonly List<JqArray<ulong>[]> ulongArrayPool = [];
    private readonly List<JqArray<float>[]> floatArrayPool = [];
    private readonly List<JqArray<string>[]> strArrayPool = [];
    private readonly List<JqArray<Vector3>[]> vecArrayPool = [];
    /// <summary>
    /// Built from the "Id" column by InitIdRanges, and null until then.
    /// </summary>
    private IdRange[]? ranges;

    public string Name => name;
    public int Size => size;
    public List<ColumnInfo> columnList { get; } = [];

    /// <summary>
    /// The getters differ only in the list that they pass to GetValue, which checks both indexes. A
    /// pool index must therefore go to the getter of its own type: with another getter it may pass
    /// the check and read a different column.
    /// </summary>
    public virtual float GetFloat(int poolIndex, int index) => GetValue(floatPool, poolIndex, index);
    public virtual JqArray<float> GetFloatArray(int poolIndex, int index) => GetValue(floatArrayPool, poolIndex, index);
    public virtual int GetInt(int poolIndex, int index) => GetValue(intPool, poolIndex, index);
    public virtual JqArray<int> GetIntArray(int poolIndex, int index) => GetValue(intArrayPool, poolIndex, index);
    public virtual uint GetUInt(int poolIndex, int index) => GetValue(uintPool, poolIndex, index);
    public virtual JqArray<uint> GetUIntArray(int poolIndex, int index) => GetValue(uintArrayPool, poolIndex, index);
    public virtual string? GetStr(int poolIndex, int index) => GetValue(strPool, poolIndex, index);
    public virtual JqArray<string> GetStrArray(int poolIndex, int index) => GetValue(strArrayPool, poolIndex, index);
    public virtual Vector3 GetVector(int poolIndex, int index) => GetValue(vecPool, poolIndex, index);
    public virtual JqArray<Vector3> GetVectorArray(int poolIndex, int index) => GetValue(vecArrayPool, poolIndex, index);
    public bool GetBool(int poolIndex, int index) => GetValue(boolPool, poolIndex, index);
    public ulong GetULong(int poolIndex, int index) => GetValue(ulongPool, poolIndex, index);
    public JqArray<bool> GetBoolArray(int poolIndex, int index) => GetValue(boolArrayPool, poolIndex, index);

    /// <summary>
    /// Hands out the column's own array, not a copy, so a write to it would change the table.
    /// InitIdRanges builds the id ranges from it.
    /// </summary>
    public uint[] GetUIntPool(int poolIndex) => uintPool[poolIndex];

    /// <summary>The row that holds an id, or -1.</summary>
    public int GetIndex(uint id) => IdRange.GetIndex(ranges, id);

    /// <summary>
    /// Compares all three parts, with case-sensitive names. A column that has the right name but
    /// another type or pool index doesn't count as found.
    /// </summary>
    public bool CheckColumn(string name, DataType type, int poolIndex)
    {
        foreach (var column in columnList)
            if (column.name == name && column.type == type && column.poolIndex == poolIndex) return true;
        return false;
    }

    /// <summary>Adds a column that comes from no file.</summary>
    public void AddColumn(string name, bool[] cells) => Add(name, DataType.Bool, boolPool, cells);
    public void AddColumn(string name, uint[] cells) => Add(name, DataType.UInt, uintPool, cells);
    public void AddColumn(string name, float[] cells) => Add(name, DataType.Float, floatPool, cells);

    /// <summary>Adds a column that no row sets.</summary>
    public void AddColumn(string name, DataType type)
    {
        // Types without a case, such as long and the lists of long or ulong, end in the exception,
        // which names the table and the column. A new case needs the list whose element type
        // matches, since Add creates the cells from it.
        switch (type)
        {
            case DataType.Bool: Add(name, type, boolPool); break;
            case DataType.Int: Add(name, type, intPool); break;
            case DataType.UInt: Add(name, type, uintPool); break;
            case DataType.ULong: Add(name, type, ulongPool); break;
            case DataType.Float: Add(name, type, floatPool); break;
            case DataType.Str: Add(name, type, strPool); break;
            case DataType.Vector: Add(name, type, vecPool); break;
            case DataType.BoolArray: Add(name, type, boolArrayPool); break;
            case DataType.IntArray: Add(name, type, intArrayPool); break;
            case DataType.UIntArray: Add(name, type, uintArrayPool); break;
            case DataType.FloatArray: Add(name, type, floatArrayPool); break;
            case DataType.StrArray: Add(name, type, strArrayPool); break;
            case DataType.VectorArray: Add(name, type, vecArrayPool); break;
            default: throw new ArgumentOutOfRangeException(nameof(type), type, $"{Name}.{name}: nothing reads such a column");
        }
    }

    private void Add<T>(string name, DataType type, List<T[]> pool, T[]? cells = null)
    {
        // The count is taken before the column is added, so it is the new column's index: after
        // two uint columns, with indexes 0 and 1, the next gets 2. Swapping these lines would make
        // each index one too high. Without given cells, each row gets the type's default, such as
        // 0, false or a null text.
        columnList.Add(new(name, type, pool.Count));
        pool.Add(cells ?? new T[size]);
    }

    public void InitIdRanges()
    {
        // Only an "Id" column of type uint counts. A table without one gets an empty list of
        // ranges. The ranges aren't updated later, so the ids must be in place before this call.
        var id = columnList.Find(c => c.name == "Id" && c.type == DataType.UInt);
        ranges = id == null ? [] : IdRange.Build(GetUIntPool(id.poolIndex));
    }

    private static T GetValue<T>(List<T[]> poolPool, int poolIndex, int index)
    {
        // As a uint, a negative index becomes a huge number (-1 is 4294967295), so one comparison
        // catches both ends. The exception then tells the type and the index, which the plain
        // array error wouldn't.
        if ((uint)poolIndex >= (uint)poolPool.Count)
            throw new InvalidOperationException($"不存在的数据区: {typeof(T).Name} {poolIndex}");
        var column = poolPool[poolIndex];
        if ((uint)index >= (uint)column.Length)
            throw new InvalidOperationException($"不存在的行: {typeof(T).Name} {poolIndex} {index}");
        return column[index];
    }
}
