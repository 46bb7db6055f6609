using System;

namespace Mox.Network;

/// <summary>Counts the records of a body without making them. The wire does not tell a text from a record, so texts count as well.</summary>
static class RecordCounter
{
    const int Number = 0, EightBytes = 1, Counted = 2, GroupStart = 3, FourBytes = 5;

    /// <summary>No message is nested that deeply.</summary>
    const int Deepest = 16;

    /// <summary>As far as the bytes make sense; what doesn't is the decoder's to refuse.</summary>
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

    /// <summary>Seven bits to a byte, the lowest first.</summary>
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
