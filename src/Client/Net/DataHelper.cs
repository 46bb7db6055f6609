/*
 * Turns objects into outgoing packets, and the bodies of received events back into objects.
 */
namespace Mox.Network;

public static partial class DataHelper
{
    public static TCPOutPacket ObjectToTCPOutPacket<T>(T instance, TCPOutPacketPool pool, int cmdID)
    {
        var bytes = ObjectToBytes(instance, out var zipped);
        return TCPOutPacket.MakeTCPOutPacket(pool, bytes, 0, bytes.Length, cmdID, zipped);
    }

    /// <summary>
    /// An event without a body gives null, so callers must check the result.
    /// </summary>
    public static T? BytesToObject<T>(SocketConnectEventArgs e) where T : class =>
        e.bytesData == null ? null : BytesToObject<T>(e.bytesData, 0, e.bytesSize);
}
