using System.Threading;

namespace Mox.Network;

/// <summary>
/// How far one end of a connection has got, for who wants to know when nothing is on its way any more.
/// Any thread may read; the counts are bytes, and each has one writer at a time.
/// </summary>
sealed class LineEnd
{
    /// <summary>The client's port, by which both ends know the line; 0 while it is being laid.</summary>
    public volatile int Port;

    /// <summary>The end has begun; it is over when all that follows from it has been done.</summary>
    public volatile bool IsClosed, IsOver;

    public long Sent { get => Volatile.Read(ref field); set => Volatile.Write(ref field, value); }

    /// <summary>Counted once they have been dealt with.</summary>
    public long Taken { get => Volatile.Read(ref field); set => Volatile.Write(ref field, value); }
}
