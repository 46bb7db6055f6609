using System;
using System.Buffers.Binary;
using System.IO;
using System.Runtime.InteropServices;
using System.Text;

namespace JqConfig;

using Vector3 = Zr.Game.Vector3;

/// <summary>Reads the next value of a table file and moves on.</summary>
public interface IReader
{
    bool ReadBool();
    int ReadInt();
    uint ReadUInt();
    Slice ReadSlice();
    float ReadSingle();
    string ReadString();
    long ReadLong();
    ulong ReadULong();
    double ReadDouble();
    Vector3 ReadVector();

    /// <summary>
    /// An array for <paramref name="count"/> values that take at least <paramref name="size"/> bytes each.
    /// Fails when the file cannot hold them, so that a damaged count costs no memory.
    /// </summary>
    T[] NewArray<T>(int count, int size);

    /// <summary>Fills the span with numbers, which are stored in the file just as in memory.</summary>
    void ReadValues<T>(Span<T> values) where T : unmanaged;
}

/// <summary>Reads a borrowed file stream to its end at once and takes the values from memory.</summary>
public sealed class DataReader : IReader
{
    private readonly byte[] data;
    private int position;

    public DataReader(Stream stream)
    {
        data = GC.AllocateUninitializedArray<byte>(checked((int)(stream.Length - stream.Position)));
        stream.ReadExactly(data);
    }

    public bool ReadBool() => Take(1)[0] != 0;
    public int ReadInt() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));
    public uint ReadUInt() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));
    public long ReadLong() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));
    public ulong ReadULong() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));
    public float ReadSingle() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));
    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Take(8));
    public Vector3 ReadVector() => new(ReadSingle(), ReadSingle(), ReadSingle());

    public Slice ReadSlice()
    {
        var bytes = Take(6);
        return new(BinaryPrimitives.ReadInt32LittleEndian(bytes), BinaryPrimitives.ReadUInt16LittleEndian(bytes[4..]));
    }

    public string ReadString()
    {
        var length = ReadLength();
        return length == 0 ? "" : Encoding.UTF8.GetString(Take(length));
    }

    public T[] NewArray<T>(int count, int size)
    {
        if (count < 0) throw new InvalidDataException($"a list of {count} values at byte {position}");
        if ((long)count * size > data.Length - position)
            throw new EndOfStreamException($"a list of {count} values at byte {position}, where {data.Length - position} bytes are left");
        return count == 0 ? [] : new T[count];
    }

    public void ReadValues<T>(Span<T> values) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(values);
        Take(bytes.Length).CopyTo(bytes);
    }

    private int ReadLength()
    {
        uint length = 0;
        for (var shift = 0; shift < 35; shift += 7)
        {
            var b = Take(1)[0];
            if (shift == 28 && b > 7) break;
            length |= (uint)(b & 0x7F) << shift;
            if (b < 0x80) return (int)length;
        }
        throw new InvalidDataException($"a text without a valid length at byte {position}");
    }

    private ReadOnlySpan<byte> Take(int count)
    {
        if (count > data.Length - position)
            throw new EndOfStreamException($"{count} bytes are needed at byte {position}, where {data.Length - position} are left");
        position += count;
        return data.AsSpan(position - count, count);
    }
}
