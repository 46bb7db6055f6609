using System.Threading;

namespace Mox.Network;

/// <summary>Takes one complete message. Returning false ends the connection.</summary>
public delegate bool TCPCmdPacketEventHandler(object sender);

public enum TCPCmdPacketSize
{
    /// <summary>The most bytes that are read from the socket at once.</summary>
    RECV_MAX_SIZE = 6144,

    /// <summary>The room for the body of one message.</summary>
    MAX_SIZE = FrameHeader.MaxBodyLength + 1,
}

/// <summary>Puts messages together from the bytes of the connection, which arrive in pieces of any length.</summary>
public sealed class TCPInPacket(int recvBufferSize)
{
    public const int HeaderLength = FrameHeader.ReplyLength;

    readonly Lock guard = new();
    readonly byte[] CmdHeaderBuffer = new byte[HeaderLength];
    readonly byte[] PacketBytes = new byte[recvBufferSize];
    FrameHeader frame;
    int CmdHeaderSize;

    public event TCPCmdPacketEventHandler? TCPCmdPacketEvent;

    public bool IsWaitingData { get; private set; }
    public int PacketDataHaveSize { get; private set; }
    public int PacketCmdID => frame.Command;
    public short ErrorCode => frame.Status;
    public int PacketDataSize => frame.BodyLength;

    /// <summary>The body of the current message. The next message will use the same array.</summary>
    public byte[] GetPacketBytes() => PacketBytes;

    /// <summary>
    /// Takes received bytes, up to the end of one message at most. Returns the position where it stopped, or -1 if the bytes make no sense.
    /// </summary>
    public int WriteData(byte[] buffer, int offset, int count)
    {
        if (!IsWaitingData)
        {
            var taken = Math.Min(count, HeaderLength - CmdHeaderSize);
            DataHelper.CopyBytes(CmdHeaderBuffer, CmdHeaderSize, buffer, offset, taken);
            CmdHeaderSize += taken;
            offset += taken;
            count -= taken;
            if (CmdHeaderSize < HeaderLength) return offset;
            frame = FrameHeader.ReadReply(CmdHeaderBuffer);
            if (!frame.HasValidLength || frame.BodyLength > PacketBytes.Length) return -1;
            IsWaitingData = true;
        }
        var part = Math.Min(count, frame.BodyLength - PacketDataHaveSize);
        DataHelper.CopyBytes(PacketBytes, PacketDataHaveSize, buffer, offset, part);
        PacketDataHaveSize += part;
        if (PacketDataHaveSize < frame.BodyLength) return offset + part;
        var accepted = TCPCmdPacketEvent?.Invoke(this) ?? true;
        Reset();
        return accepted ? offset + part : -1;
    }

    public void Reset()
    {
        lock (guard)
        {
            frame = default;
            CmdHeaderSize = PacketDataHaveSize = 0;
            IsWaitingData = false;
        }
    }

    public void Dispose() => Reset();

    public void Destroy()
    {
        lock (guard) TCPCmdPacketEvent = null;
    }
}
