using System;
using System.Buffers.Binary;

namespace Mox.Network;

/// <summary>The header before each message body, in big-endian order. Only the server's messages have a status in it.</summary>
public readonly record struct FrameHeader(
    short Command, int BodyLength, byte Flags = 0, short Status = 0, ushort Magic = FrameHeader.MagicNumber)
{
    public const ushort MagicNumber = 0xBAFC;
    public const byte Compressed = 0x08;
    public const byte Encrypted = 0x10;
    public const int RequestLength = 13;
    public const int ReplyLength = 15;

    /// <summary>The longest body either side accepts.</summary>
    public const int MaxBodyLength = 131071;

    /// <summary>Whether the length is possible. Check this before allocating any memory for the body.</summary>
    public bool HasValidLength => BodyLength is >= 0 and <= MaxBodyLength;

    public void WriteRequest(Span<byte> to)
    {
        WriteStart(to);
        WriteEnd(to[5..]);
    }

    public void WriteReply(Span<byte> to)
    {
        WriteStart(to);
        BinaryPrimitives.WriteInt16BigEndian(to[5..], Status);
        WriteEnd(to[7..]);
    }

    public static FrameHeader ReadRequest(ReadOnlySpan<byte> from) => Read(from, 0, from[5..]);

    public static FrameHeader ReadReply(ReadOnlySpan<byte> from) =>
        Read(from, BinaryPrimitives.ReadInt16BigEndian(from[5..]), from[7..]);

    void WriteStart(Span<byte> to)
    {
        BinaryPrimitives.WriteUInt16BigEndian(to, Magic);
        to[2] = Flags;
        BinaryPrimitives.WriteInt16BigEndian(to[3..], Command);
    }

    // Writes a check number, which neither side uses, and the length.
    void WriteEnd(Span<byte> to)
    {
        BinaryPrimitives.WriteInt32BigEndian(to, 0);
        BinaryPrimitives.WriteInt32BigEndian(to[4..], BodyLength);
    }

    static FrameHeader Read(ReadOnlySpan<byte> start, short status, ReadOnlySpan<byte> end) => new(
        BinaryPrimitives.ReadInt16BigEndian(start[3..]), BinaryPrimitives.ReadInt32BigEndian(end[4..]),
        start[2], status, BinaryPrimitives.ReadUInt16BigEndian(start));
}
