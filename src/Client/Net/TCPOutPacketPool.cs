namespace Mox.Network;

/// <summary>Spare packets for requests. Any thread may use the pool.</summary>
public sealed class TCPOutPacketPool(int capacity)
{
    readonly Stack<TCPOutPacket> spare = new(capacity);

    public int Count
    {
        get { lock (spare) return spare.Count; }
    }

    public TCPOutPacket Pop()
    {
        lock (spare) return spare.TryPop(out var packet) ? packet : new TCPOutPacket();
    }

    public void Push(TCPOutPacket item)
    {
        ArgumentNullException.ThrowIfNull(item);
        lock (spare)
        {
            item.Reset();
            spare.Push(item);
        }
    }
}
