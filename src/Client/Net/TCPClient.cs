using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using static Mox.Network.SocketConnectEventArgs;

namespace Mox.Network;

/// <summary>
/// The one connection to the game server. Its methods are called on the main thread;
/// what happens is told to <see cref="SocketConnect"/> on whatever thread it happens.
/// </summary>
public sealed partial class TCPClient
{
    const string NoNetworkTitle = "1000715", NoNetworkText = "1001115";
    const int LowestPort = 1001;

    /// <summary>From the start of an attempt to the server's first byte.</summary>
    static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(10);

    /// <summary>Bytes of all connections together.</summary>
    public static int snTotalSendCount, snTotalRecvCount;

    /// <summary>Guards the state below; never held while the sink or the assembler works.</summary>
    readonly Lock guard = new();
    volatile Link? link;

    public TCPClient(int capacity)
    {
        OutPacketPool = new TCPOutPacketPool(capacity * 5);
        MyTCPInPacket = NewAssembler();
    }

    public SocketConnectEventHandler? SocketConnect;

    public TCPOutPacketPool OutPacketPool { get; }
    public TCPInPacket MyTCPInPacket { get; private set; }
    public bool Connected => link is { State: LinkState.Connected };
    public string RemoteIP { get; private set; } = "";
    public int RemotePort { get; private set; }
    public Socket? CurrentSocket => link is { State: not LinkState.Closed } current ? current.Socket : null;

    /// <summary>In milliseconds.</summary>
    public long LastSendDataTicks { get; private set; }

    /// <summary>0 idle, 1 connecting, 2 connected.</summary>
    public int connectState => (int)(link?.State ?? LinkState.Closed);

    internal static IWire? Wire { get; set; }

    internal TimeProvider Time { get; init; } = Clock.Wall;

    /// <summary>Of the last attempt to connect.</summary>
    internal LineEnd? End => link?.End;

    public string GetRemoteEndPoint() => $"{RemoteIP}:{RemotePort}";

    /// <summary>Starts an attempt and returns at once; false when there is a connection or an attempt already.</summary>
    public bool Connect(string ip, int port)
    {
        if (link is { State: not LinkState.Closed }) return false;
        if (!IsReachable(ip))
        {
            NetworkUtils.ShowLastMessage(NoNetworkTitle, NoNetworkText, "");
            return false;
        }
        Link started;
        lock (guard)
        {
            link?.Timer?.Dispose();
            RemoteIP = ip;
            RemotePort = port;
            // A new one each time: the thread of the last connection may still be busy with the old one.
            MyTCPInPacket = NewAssembler();
            link = started = new Link(MyTCPInPacket);
            started.Timer = Time.CreateTimer(_ => OnConnectTimeout(started), null, ConnectTimeout, Timeout.InfiniteTimeSpan);
        }
        _ = Run(started, ip, port).ContinueWith(_ => started.End.IsOver = true, TaskScheduler.Default);
        return true;
    }

    /// <summary>To the last address again; false when there is none.</summary>
    public bool ReConnect()
    {
        if (RemoteIP == "" || RemotePort < LowestPort) return false;
        Connect(RemoteIP, RemotePort);
        return true;
    }

    /// <summary>Closes at once, without an event.</summary>
    public void Disconnect()
    {
        if (link is not { } current) return;
        Wire?.Finish(current.End);
        Close(current);
    }

    /// <summary>False when there is no connection; the packet is lost then.</summary>
    public bool SendData(TCPOutPacket tcpOutPacket)
    {
        if (link is not { State: LinkState.Connected, Socket: { Connected: true } socket } current) return false;
        Interlocked.Add(ref snTotalSendCount, tcpOutPacket.m_lastLength);
        LastSendDataTicks = Time.GetLocalNow().Ticks / TimeSpan.TicksPerMillisecond;
        Carry(current, outwards: true, () =>
        {
            if (!socket.Connected) return;
            current.End.Sent += tcpOutPacket.m_lastLength;
            // Several sends may be under way; the socket keeps their order.
            _ = Send(current, socket, tcpOutPacket);
        });
        return true;
    }

    public void Destroy()
    {
        lock (guard) link?.Timer?.Dispose();
        MyTCPInPacket.Destroy();
        Disconnect();
    }

    public bool TCPCmdPacketEvent(object sender)
    {
        var packet = (TCPInPacket)sender;
        return TCPCmdHandler.ProcessServerCmd(this, packet.PacketCmdID, packet.GetPacketBytes(), packet.PacketDataSize, packet.ErrorCode);
    }

    public void NotifyRecvData(SocketConnectEventArgs e)
    {
        if (SocketConnect is { } sink) sink(this, e);
        else SocketEventManage.Remove(e);
    }

    TCPInPacket NewAssembler()
    {
        var packet = new TCPInPacket((int)TCPCmdPacketSize.MAX_SIZE);
        packet.TCPCmdPacketEvent += TCPCmdPacketEvent;
        return packet;
    }

    /// <summary>The server on this machine can be reached without any network.</summary>
    static bool IsReachable(string host) =>
        host == "localhost"
        || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address)
        || NetworkInterface.GetIsNetworkAvailable();

    /// <summary>A server that accepts but says nothing counts as not there.</summary>
    void OnConnectTimeout(Link own)
    {
        lock (guard)
        {
            own.Timer!.Dispose();
            if (link != own || own.HasHeard) return;
        }
        // Who has given the attempt up does not want to hear of it again.
        if (Close(own)) Tell(NetSocketTypes.SOCKET_CONN, ConnectFail);
    }

    /// <summary>False, and the socket is closed, when the attempt was given up in the meantime.</summary>
    bool Advance(Link own, LinkState state, Socket socket)
    {
        lock (guard)
        {
            if (own.State != LinkState.Closed)
            {
                own.Socket = socket;
                own.State = state;
                return true;
            }
        }
        socket.Dispose();
        return false;
    }

    /// <summary>False when it was closed already.</summary>
    bool Close(Link own)
    {
        LinkState before;
        lock (guard)
        {
            before = own.State;
            own.State = LinkState.Closed;
            own.End.IsClosed = true;
        }
        // Disposing during a read would take back what is still on its way out. This ends the read, and then the socket goes.
        if (before == LinkState.Connected) ShutDown(own.Socket!);
        else if (before == LinkState.Connecting) own.Socket?.Dispose();
        return before != LinkState.Closed;
    }

    static void ShutDown(Socket socket)
    {
        try
        {
            socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The other side was quicker.
        }
    }

    static void Carry(Link own, bool outwards, Action arrive)
    {
        if (Wire is { } wire) wire.Carry(own.End, outwards, arrive);
        else arrive();
    }

    void CloseAndTell(Link own)
    {
        if (Close(own)) Tell(NetSocketTypes.SOCKET_CLOSE, Success);
    }

    void Tell(NetSocketTypes what, string text) =>
        NotifyRecvData(SocketEventManage.GetNewEventArgs(text, what, 0, null, null, 0, 0));

    enum LinkState { Closed, Connecting, Connected }

    /// <summary>One attempt to connect, and the connection that came of it.</summary>
    sealed class Link(TCPInPacket assembler)
    {
        public readonly TCPInPacket Assembler = assembler;
        public readonly LineEnd End = new();
        public volatile LinkState State = LinkState.Connecting;
        public volatile Socket? Socket;
        public volatile bool HasHeard;
        public ITimer? Timer;
    }
}
