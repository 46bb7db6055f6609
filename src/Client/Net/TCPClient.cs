using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using static Mox.Network.SocketConnectEventArgs;

namespace Mox.Network;

/// <summary>
/// The connection to the game server. Call its methods on the main thread. It reports events to <see cref="SocketConnect"/>, on any thread.
/// </summary>
public sealed partial class TCPClient
{
    const string NoNetworkTitle = "1000715", NoNetworkText = "1001115";
    const int LowestPort = 1001;

    /// <summary>The time allowed from the start of an attempt to the server's first byte.</summary>
    static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(10);

    /// <summary>How many bytes all connections together have sent and received.</summary>
    public static int snTotalSendCount, snTotalRecvCount;

    /// <summary>Guards the connection's state. It is never held while a listener or the assembler runs.</summary>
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

    /// <summary>When data was last sent, in milliseconds.</summary>
    public long LastSendDataTicks { get; private set; }

    /// <summary>The state of the connection: 0 idle, 1 connecting, 2 connected.</summary>
    public int connectState => (int)(link?.State ?? LinkState.Closed);

    internal static IWire? Wire { get; set; }

    internal TimeProvider Time { get; init; } = Clock.Wall;

    /// <summary>Counts the bytes that the latest connection has sent and handled.</summary>
    internal LineEnd? End => link?.End;

    public string GetRemoteEndPoint() => $"{RemoteIP}:{RemotePort}";

    /// <summary>Starts to connect, and returns at once. False if there is already a connection or an attempt.</summary>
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
            // Each connection gets a new assembler, since the previous connection's thread may still be using the old one.
            MyTCPInPacket = NewAssembler();
            link = started = new Link(MyTCPInPacket);
            started.Timer = Time.CreateTimer(_ => OnConnectTimeout(started), null, ConnectTimeout, Timeout.InfiniteTimeSpan);
        }
        _ = Run(started, ip, port).ContinueWith(_ => started.End.IsOver = true, TaskScheduler.Default);
        return true;
    }

    /// <summary>Connects to the last address again. False when there is none.</summary>
    public bool ReConnect()
    {
        if (RemoteIP == "" || RemotePort < LowestPort) return false;
        Connect(RemoteIP, RemotePort);
        return true;
    }

    /// <summary>Closes the connection at once, without an event.</summary>
    public void Disconnect()
    {
        if (link is not { } current) return;
        Wire?.Finish(current.End);
        Close(current);
    }

    /// <summary>Sends a packet. False if there is no connection; the packet is then lost.</summary>
    public bool SendData(TCPOutPacket tcpOutPacket)
    {
        if (link is not { State: LinkState.Connected, Socket: { Connected: true } socket } current) return false;
        Interlocked.Add(ref snTotalSendCount, tcpOutPacket.m_lastLength);
        LastSendDataTicks = Time.GetLocalNow().Ticks / TimeSpan.TicksPerMillisecond;
        Carry(current, outwards: true, () =>
        {
            if (!socket.Connected) return;
            current.End.Sent += tcpOutPacket.m_lastLength;
            // Several packets may be on their way at once. The socket keeps their order.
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

    /// <summary>Whether there is a network. A server on this machine can be reached without one.</summary>
    static bool IsReachable(string host) =>
        host == "localhost"
        || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address)
        || NetworkInterface.GetIsNetworkAvailable();

    /// <summary>A server that accepts the connection but sends nothing counts as unreachable.</summary>
    void OnConnectTimeout(Link own)
    {
        lock (guard)
        {
            own.Timer!.Dispose();
            if (link != own || own.HasHeard) return;
        }
        // If the attempt has already been given up, nothing is waiting for its result.
        if (Close(own)) Tell(NetSocketTypes.SOCKET_CONN, ConnectFail);
    }

    /// <summary>Moves an attempt on to its next state. If the attempt was given up in the meantime, closes the socket and returns false.</summary>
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

    /// <summary>Closes the connection. False when it was closed already.</summary>
    bool Close(Link own)
    {
        LinkState before;
        lock (guard)
        {
            before = own.State;
            own.State = LinkState.Closed;
            own.End.IsClosed = true;
        }
        // Disposing the socket during a read would discard what is still to be sent. Shutting it down ends the read, after which it is disposed.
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
            // The other side has closed the connection already, so there is nothing left to shut down.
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

    /// <summary>One attempt to connect, and the connection that comes of it.</summary>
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
