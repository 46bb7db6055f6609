using System;
using System.Buffers.Binary;
using System.IO;
using System.IO.Compression;
using ProtoBuf;

namespace Mox.Network;

/// <summary>Thrown when a message body is longer than it may be, before the body is decoded.</summary>
sealed class TooLongException(int length, int most) : Exception($"a body of {length} bytes has more than {most} when it is unpacked");

/// <summary>Turns message records into bodies and back.</summary>
public static partial class DataHelper
{
    /// <summary>Longer bodies are compressed when that makes them shorter.</summary>
    public const int MinZipBytesSize = 256;

    /// <summary>The most bytes that a body may have when it is unpacked: a small one could otherwise grow a thousandfold.</summary>
    public const int MaxInflatedSize = 4 << 20;

    /// <summary>
    /// The most records and texts in one message, nested ones included. An empty record takes two bytes in the message, but hundreds in memory.
    /// </summary>
    public const int MaxRecords = 30_000;

    public static byte[] ObjectToBytes<T>(T instance, out bool p_zip)
    {
        p_zip = false;
        if (instance is null) return [];
        using var stream = new MemoryStream();
        Serializer.Serialize(stream, instance);
        var plain = stream.ToArray();
        if (plain.Length <= MinZipBytesSize) return plain;
        var packed = Compress(plain);
        p_zip = packed.Length < plain.Length;
        return p_zip ? packed : plain;
    }

    /// <summary>Decodes a part of an array into a record. Null only for an empty array.</summary>
    /// <exception cref="TooLongException">The body has more bytes than <paramref name="most"/> when it is unpacked.</exception>
    public static T? BytesToObject<T>(byte[] bytesData, int offset, int length, int most = MaxInflatedSize) where T : class
    {
        if (bytesData.Length == 0) return null;
        ReadOnlyMemory<byte> body = bytesData.AsMemory(offset, length);
        if (IsCompressed(body.Span)) body = Inflate(bytesData, offset, length, most);
        if (body.Length > most) throw new TooLongException(length, most);
        if (body.Length > MaxRecords && RecordCounter.Count(body.Span) > MaxRecords)
            throw new InvalidDataException($"a body of {length} bytes holds more than {MaxRecords} records");
        var message = Serializer.Deserialize<T>(body);
        if (body.Length > LongTexts.MostLetters) LongTexts.Cut(message);
        return message;
    }

    public static byte[] Compress(byte[] bytes)
    {
        using var output = new MemoryStream();
        // The level Optimal writes the header 78 9C. The faster levels write one that the other side does not recognise.
        using (var zip = new ZLibStream(output, CompressionLevel.Optimal, leaveOpen: true)) zip.Write(bytes);
        return output.ToArray();
    }

    public static byte[] Uncompress(byte[] bytes) => ChcekUnpress(bytes) ? Inflate(bytes, 0, bytes.Length, MaxInflatedSize) : bytes;

    /// <summary>Whether the bytes start like a compressed body, whatever the flag in the message's header says.</summary>
    public static bool ChcekUnpress(byte[] bytes) => IsCompressed(bytes);

    public static void CopyBytes(byte[] copyTo, int offsetTo, byte[] copyFrom, int offsetFrom, int count) =>
        Buffer.BlockCopy(copyFrom, offsetFrom, copyTo, offsetTo, count);

    static bool IsCompressed(ReadOnlySpan<byte> bytes) => bytes is [0x78, 0x9C or 0xDA, ..];

    static byte[] Inflate(byte[] bytes, int offset, int length, int most)
    {
        using var zip = new ZLibStream(new MemoryStream(bytes, offset, length), CompressionMode.Decompress);
        using var output = new MemoryStream();
        var buffer = new byte[8192];
        while (zip.Read(buffer) is var read and > 0)
        {
            if (output.Length + read > most) throw new TooLongException(length, most);
            output.Write(buffer, 0, read);
        }
        var plain = output.ToArray();
        // A compressed stream that was cut off ends without an error, so only its checksum reveals it.
        if (length < 6 || BinaryPrimitives.ReadUInt32BigEndian(bytes.AsSpan(offset + length - 4)) != Adler32(plain))
            throw new InvalidDataException($"a compressed body of {length} bytes is cut off or damaged");
        return plain;
    }

    static uint Adler32(ReadOnlySpan<byte> bytes)
    {
        uint low = 1, high = 0;
        foreach (var b in bytes)
        {
            low = (low + b) % 65521;
            high = (high + low) % 65521;
        }
        return high << 16 | low;
    }
}
