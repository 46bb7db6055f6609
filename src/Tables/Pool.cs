/*
 * Holds the values that a table's cells share, and hands them out by index or by slice. Read fills
 * the arrays in the fixed order of the file, where a count precedes each block, so a block left
 * out or moved would shift everything after it. Table.Load calls Read first and then uses the
 * getters as converters, which turn each cell's stored index or Slice into its value.
 */
using System;

namespace JqConfig;

using Vector3 = Zr.Game.Vector3;

/// <summary>The texts, vectors and lists of one table. Its cells refer to them.</summary>
public sealed class Pool
{
    public uint[] uintPool = [];
    public int[] intPool = [];
    public long[] longPool = [];
    public ulong[] ulongPool = [];
    public float[] floatPool = [];
    public double[] doublePool = [];
    public bool[] boolPool = [];
    public Vector3[] vectorPool = [];
    public string[] strPool = [];

    public void Read(IReader reader)
    {
        uintPool = Values<uint>(reader, 4);
        intPool = Values<int>(reader, 4);
        longPool = Values<long>(reader, 8);
        ulongPool = Values<ulong>(reader, 8);
        floatPool = Values<float>(reader, 4);
        doublePool = Values<double>(reader, 8);
        boolPool = reader.NewArray<bool>(reader.ReadInt(), 1);
        // The ref variable writes straight into the array's elements; a plain loop variable would
        // be a copy that can't be assigned.
        foreach (ref var value in boolPool.AsSpan()) value = reader.ReadBool();
        vectorPool = Values<Vector3>(reader, 12);
        strPool = reader.NewArray<string>(reader.ReadInt(), 1);
        foreach (ref var value in strPool.AsSpan()) value = reader.ReadString();
    }

    /// <summary>
    /// A negative index marks a cell without a text and gives null, which differs from an empty
    /// text. An index past the end throws.
    /// </summary>
    public string? GetString(int index) => index < 0 ? null : strPool[index];
    public Vector3 GetVector(int index) => index < 0 ? Vector3.Zero : vectorPool[index];

    /// <summary>
    /// The lists lie end to end in the pool: a slice with start 3 and length 2 means elements 3 and
    /// 4.
    /// </summary>
    public JqArray<bool> GetBoolArray(Slice s) => new(boolPool, s.start, s.length);
    public JqArray<int> GetIntArray(Slice s) => new(intPool, s.start, s.length);
    public JqArray<uint> GetUIntArray(Slice s) => new(uintPool, s.start, s.length);
    public JqArray<long> GetLongArray(Slice s) => new(longPool, s.start, s.length);
    public JqArray<ulong> GetULongArray(Slice s) => new(ulongPool, s.start, s.length);
    public JqArray<float> GetSingleArray(Slice s) => new(floatPool, s.start, s.length);
    public JqArray<string> GetStringArray(Slice s) => new(strPool, s.start, s.length);
    public JqArray<Vector3> GetVectorArray(Slice s) => new(vectorPool, s.start, s.length);

    private static T[] Values<T>(IReader reader, int size) where T : unmanaged
    {
        var values = reader.NewArray<T>(reader.ReadInt(), size);
        reader.ReadValues<T>(values);
        return values;
    }
}
