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

/// <summary>Something that happened on the connection, or one frame. It is used again after it has been handled.</summary>
public sealed class SocketConnectEventArgs : EventArgs
{
    /// <summary>The texts of <see cref="Error"/>.</summary>
    internal const string Success = "Success", ConnectFail = "Connect Fail", Failed = "Failed";

    public string Error = "";
    public string ErrorStr = "";
    public string ErrorMsg = "";
    public bool ReturnStartPage;
    public bool ShowMsgBox;

    /// <summary>The status of a frame; 0 is success.</summary>
    public int ErrorCode;

    /// <summary>A value of <see cref="NetSocketTypes"/>.</summary>
    public int NetSocketType;
    public int CmdID = -1;
    public string[]? fields;

    /// <summary>The body; the array may be longer than <see cref="bytesSize"/>.</summary>
    public byte[]? bytesData;
    public int bytesSize;

    /// <summary>In <see cref="Clock.RealNow"/>. It may have waited for its frame since.</summary>
    internal double ArrivedAt;

    /// <summary>Handled; goes back to the pool at the end of the frame.</summary>
    public bool m_remove;

    /// <summary>The server refused; the dispatcher has told the player.</summary>
    internal bool IsError => ErrorCode > 0;

    /// <summary>Decodes the body and passes it on, when there is one.</summary>
    internal void Use<T>(Action<T> handle) where T : class
    {
        if (DataHelper.BytesToObject<T>(this) is { } record) handle(record);
    }

    /// <summary>Decodes a body that nobody takes, so that a damaged one is still noticed.</summary>
    internal void Discard<T>() where T : class => DataHelper.BytesToObject<T>(this);
}
