namespace Mox.Network;

/// <summary>Passes complete messages on from the receiving thread.</summary>
public static class TCPCmdHandler
{
    const int m_maxSmallLength = 100;

    public static bool ProcessServerCmd(TCPClient client, int nID, byte[] data, int count, int errorCode)
    {
        if (nID < (int)ServerPushId.CMD_AND_SERVER_PUSH_MAX) ProcessGameStreamCmd(client, nID, data, count, errorCode);
        else Log.Error($"the server has sent an unknown command: {nID}");
        return true;
    }

    static void ProcessGameStreamCmd(TCPClient client, int nID, byte[] data, int count, int errorCode)
    {
        // The body is copied, since the next message overwrites the data. A short one gets a longer array, so that an empty body can still be
        // decoded.
        var small = NetworkManager.cacheSmallPacket && count <= m_maxSmallLength;
        var body = new byte[small ? m_maxSmallLength : count];
        DataHelper.CopyBytes(body, 0, data, 0, count);
        client.NotifyRecvData(SocketEventManage.GetNewEventArgs(
            SocketConnectEventArgs.Success, NetSocketTypes.SOCKET_CMD, nID, null, body, count, errorCode));
    }
}
