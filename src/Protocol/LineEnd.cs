using System.Threading;

namespace Mox.Network;

/// <summary>
/// Counts what one end of a connection has sent and taken, so that tests and scripted play can tell when nothing is on its way any more. Any
/// thread may read it. The counts are bytes, and each has one writer at a time.
/// </summary>
sealed class LineEnd
{
    /// <summary>The client's port, by which both ends know the connection; 0 while it is being made.</summary>
    public volatile int Port;

    /// <summary>Whether the connection is being closed, and whether everything that has to follow its end has been done, too.</summary>
    public volatile bool IsClosed, IsOver;

    public long Sent { get => Volatile.Read(ref field); set => Volatile.Write(ref field, value); }

    /// <summary>The bytes that this end has taken. Those of a message count once it has been handled.</summary>
    public long Taken { get => Volatile.Read(ref field); set => Volatile.Write(ref field, value); }
}
