namespace Mox.Network;

public enum NetSocketTypes
{
    SOCKET_CONN = 0,
    SOCKET_SEND = 1,
    SOCKET_RECV = 2,
    SOCKET_CLOSE = 3,
    SOCKET_CMD = 4,
}

public delegate void SocketConnectEventHandler(object sender, SocketConnectEventArgs e);

/// <summary>A received message, or an event of the connection. The object is reused once it has been handled.</summary>
public sealed class SocketConnectEventArgs : EventArgs
{
    /// <summary>The texts that <see cref="Error"/> can have.</summary>
    internal const string Success = "Success", ConnectFail = "Connect Fail", Failed = "Failed";

    public string Error = "";
    public string ErrorStr = "";
    public string ErrorMsg = "";
    public bool ReturnStartPage;
    public bool ShowMsgBox;

    /// <summary>The status of a message; 0 is success.</summary>
    public int ErrorCode;

    public int NetSocketType;
    public int CmdID = -1;
    public string[]? fields;

    /// <summary>The message's body. The array may be longer than <see cref="bytesSize"/>.</summary>
    public byte[]? bytesData;
    public int bytesSize;

    /// <summary>When the message arrived, by <see cref="Clock.RealNow"/>. The game handles it later, in the next frame.</summary>
    internal double ArrivedAt;

    /// <summary>Whether the event has been handled, so that this object can be used again after the frame.</summary>
    public bool m_remove;

    /// <summary>Whether the server has refused the request. The player has been told already.</summary>
    internal bool IsError => ErrorCode > 0;

    /// <summary>Decodes the body and calls the handler with it, if there is a body.</summary>
    internal void Use<T>(Action<T> handle) where T : class
    {
        if (DataHelper.BytesToObject<T>(this) is { } record) handle(record);
    }

    /// <summary>Decodes a body that nobody needs, only to notice if it is damaged.</summary>
    internal void Discard<T>() where T : class => DataHelper.BytesToObject<T>(this);
}
