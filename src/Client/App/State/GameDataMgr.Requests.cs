namespace Mox.Engine;

// Sends requests to the server. Without a connection a request is lost, and no answer comes.
partial class GameDataMgr
{
    internal int RequestCount { get; private set; }

    public void SendData<T>(T? message, int command) where T : class
    {
        // Until the player is logged in again, requests are dropped, since they were meant for the place that he has lost.
        if (IsReconnect && command != (int)ClientRequestId.CMD_LOGIN_ON) return;
        if (tcpClient.SendData(DataHelper.ObjectToTCPOutPacket(message, tcpClient.OutPacketPool, command))) RequestCount++;
    }

    public void SendData<T>(T? message, ClientRequestId command) where T : class => SendData(message, (int)command);

    /// <summary>Sends a request, and sets the handler for all answers to that command.</summary>
    public void SendData<T>(T? message, ClientRequestId command, OnReceiveServerMsgHandler? handler) where T : class
    {
        SendData(message, (int)command);
        if (handler != null && NetworkManager.Instance is { } network) network.m_msgHandlers[(int)command] = handler;
    }

    public void SendData<T>(int command) where T : class => SendData<T>(null, command);

    public bool SendPongData(string text, ClientRequestId command) =>
        tcpClient.SendData(TCPOutPacket.MakeTCPOutPacket(tcpClient.OutPacketPool, text, (int)command, false));
}
