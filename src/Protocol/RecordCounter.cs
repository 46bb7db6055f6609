using System;

namespace Mox.Network;

/// <summary>Counts the records in a message body without making them. In the bytes a text looks like a record, so texts count as well.</summary>
static class RecordCounter
{
    const int Number = 0, EightBytes = 1, Counted = 2, GroupStart = 3, FourBytes = 5;

    /// <summary>How deep records are searched. No message is nested that deeply.</summary>
    const int Deepest = 16;

    /// <summary>Counts as far as the bytes make sense. The decoder will refuse the rest.</summary>
    public static int Count(ReadOnlySpan<byte> bytes, int depth = 0)
    {
        var count = 0;
        while (!bytes.IsEmpty)
        {
            var kind = (int)(Take(ref bytes) & 7);
            if (kind == Number) Take(ref bytes);
            var length = (int)Math.Min(kind switch { EightBytes => 8, FourBytes => 4, Counted => Take(ref bytes), _ => 0 }, (ulong)bytes.Length);
            if (kind is Counted or GroupStart) count += 1 + (depth < Deepest ? Count(bytes[..length], depth + 1) : 0);
            bytes = bytes[length..];
        }
        return count;
    }

    /// <summary>Takes a number that is written with seven bits in each byte, the lowest first.</summary>
    static ulong Take(ref ReadOnlySpan<byte> bytes)
    {
        ulong value = 0;
        for (var shift = 0; bytes is [var next, .. var rest]; shift += 7)
        {
            bytes = rest;
            value |= (ulong)(next & 0x7F) << shift;
            if (next < 0x80) break;
        }
        return value;
    }
}
