using System.Threading;

namespace Mox.Network;

/// <summary>Takes one complete frame; false ends the connection.</summary>
public delegate bool TCPCmdPacketEventHandler(object sender);

/// <summary>Puts the frames together again that the stream cuts and joins at will.</summary>
public sealed class TCPInPacket(int recvBufferSize)
{
    public const int HeaderLength = FrameHeader.ReplyLength;

    readonly Lock guard = new();
    readonly byte[] header = new byte[HeaderLength];
    readonly byte[] body = new byte[recvBufferSize];
    FrameHeader frame;
    int headerSize;

    public event TCPCmdPacketEventHandler? TCPCmdPacketEvent;

    public bool IsWaitingData { get; private set; }
    public int PacketDataHaveSize { get; private set; }
    public int PacketCmdID => frame.Command;
    public short ErrorCode => frame.Status;
    public int PacketDataSize => frame.BodyLength;

    /// <summary>The body of the current frame, in an array that the next frame will use again.</summary>
    public byte[] GetPacketBytes() => body;

    /// <summary>Returns how far it has read, which is at most to the end of one frame, or -1 when the stream makes no sense.</summary>
    public int WriteData(byte[] buffer, int offset, int count)
    {
        if (!IsWaitingData)
        {
            var taken = Math.Min(count, HeaderLength - headerSize);
            DataHelper.CopyBytes(header, headerSize, buffer, offset, taken);
            headerSize += taken;
            (offset, count) = (offset + taken, count - taken);
            if (headerSize < HeaderLength) return offset;
            frame = FrameHeader.ReadReply(header);
            if (!frame.HasValidLength || frame.BodyLength > body.Length) return -1;
            IsWaitingData = true;
        }
        var part = Math.Min(count, frame.BodyLength - PacketDataHaveSize);
        DataHelper.CopyBytes(body, PacketDataHaveSize, buffer, offset, part);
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
            headerSize = PacketDataHaveSize = 0;
            IsWaitingData = false;
        }
    }

    public void Dispose() => Reset();

    public void Destroy()
    {
        lock (guard) TCPCmdPacketEvent = null;
    }
}
