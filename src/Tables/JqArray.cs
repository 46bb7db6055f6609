using System;
using System.Runtime.InteropServices;

namespace JqConfig;

/// <summary>A range of a value pool, laid out as in the file.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 2)]
public readonly struct Slice
{
    public static readonly Slice empty;

    public readonly int start;
    public readonly ushort length;

    public Slice(int start, int length)
    {
        if (length >= 65536) throw new ArgumentException("数组长度必须<64K");
        this.start = start;
        this.length = (ushort)length;
    }
}

/// <summary>A read-only view of consecutive elements in a shared array.</summary>
public readonly struct JqArray<T>(T[] buffer, int start, int length)
{
    private static readonly T[] empty = [];

    private readonly T[] backBuffer = buffer;
    private readonly int offset = start;
    private readonly int length = length;

    public int Length => length;

    public T this[int index] => (uint)index < (uint)length ? backBuffer[offset + index]
        : throw new ArgumentOutOfRangeException(nameof(index), index, $"the list has {length} elements");

    /// <summary>A copy; all empty lists of one type are the same array.</summary>
    public T[] ToArray() => length == 0 ? empty : backBuffer.AsSpan(offset, length).ToArray();

    public static implicit operator T[](JqArray<T> array) => array.ToArray();
}

public static class JqArrayUtils
{
    public static bool IsEmpty<T>(T[]? a) => a == null || a.Length == 0;
    public static bool NotEmpty<T>(T[]? a) => !IsEmpty(a);
    public static int Length<T>(T[]? a) => a?.Length ?? 0;
    public static bool SameSize<T, U>(T[]? a, U[]? b) => Length(a) == Length(b);
}
