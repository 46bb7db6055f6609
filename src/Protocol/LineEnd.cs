using System.Threading;

namespace Mox.Network;

/// <summary>
/// Counts what one end of a connection has sent and received, so that tests and scripted play know when nothing is in transit any more. Any thread
/// may read it. The counts are in bytes, and each has one writer at a time.
/// </summary>
sealed class LineEnd
{
    /// <summary>The client's port, which both ends know the connection by; 0 while it is being established.</summary>
    public volatile int Port;

    /// <summary>Whether the connection is being closed, and whether everything that has to happen after its end is done.</summary>
    public volatile bool IsClosed, IsOver;

    public long Sent { get => Volatile.Read(ref field); set => Volatile.Write(ref field, value); }

    /// <summary>The bytes that this end has received. A message's bytes are counted once it has been handled.</summary>
    public long Taken { get => Volatile.Read(ref field); set => Volatile.Write(ref field, value); }
}
