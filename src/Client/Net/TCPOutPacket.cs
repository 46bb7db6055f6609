using System.Text;

namespace Mox.Network;

/// <summary>One request to be sent, with its header.</summary>
public sealed class TCPOutPacket
{
    public const int HeaderLength = FrameHeader.RequestLength;

    /// <summary>The header and the body; null while there is nothing to send.</summary>
    public byte[]? PacketBytes { get; private set; }
    public short PacketCmdID { get; private set; }
    public int PacketDataSize { get; private set; }

    /// <summary>The length of header and body together.</summary>
    public int m_lastLength => HeaderLength + PacketDataSize;

    public object? Tag { get; set; }

    public static TCPOutPacket MakeTCPOutPacket(TCPOutPacketPool pool, byte[] data, int offset, int length, int cmd, bool f_zip)
    {
        var packet = pool.Pop();
        packet.PacketCmdID = (short)cmd;
        packet.FinalWriteData(data, offset, length, f_zip);
        return packet;
    }

    public static TCPOutPacket MakeTCPOutPacket(TCPOutPacketPool pool, string data, int cmd, bool f_zip)
    {
        var bytes = Encoding.UTF8.GetBytes(data);
        return MakeTCPOutPacket(pool, bytes, 0, bytes.Length, cmd, f_zip);
    }

    /// <summary>Fills the packet. False, with nothing changed, if it is already filled.</summary>
    public bool FinalWriteData(byte[] buffer, int offset, int count, bool p_zip)
    {
        if (PacketBytes != null) return false;
        PacketBytes = new byte[HeaderLength + count];
        DataHelper.CopyBytes(PacketBytes, HeaderLength, buffer, offset, count);
        PacketDataSize = count;
        Final(p_zip, false);
        return true;
    }

    public void Final(bool p_zip, bool p_encrypt)
    {
        var flags = (p_zip ? FrameHeader.Compressed : 0) | (p_encrypt ? FrameHeader.Encrypted : 0);
        new FrameHeader(PacketCmdID, PacketDataSize, (byte)flags).WriteRequest(PacketBytes);
    }

    public void Reset()
    {
        PacketBytes = null;
        PacketCmdID = 0;
        PacketDataSize = 0;
    }

    public void ReleasePacket() => PacketBytes = null;

    public void Dispose() => Tag = null;
}
