using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using Mox.Network;

namespace Nerrin.Client.Tests.Net;

public sealed class TCPClientTests : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly BlockingCollection<SocketConnectEventArgs> events = [];
    readonly HeldTimers timers = new();
    readonly TCPClient client;

    public TCPClientTests()
    {
        listener.Start();
        client = new(1) { Time = timers, SocketConnect = (_, e) => events.Add(e) };
    }

    static CancellationToken Stop => TestContext.Current.CancellationToken;

    int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public void Dispose()
    {
        client.Destroy();
        listener.Dispose();
    }

    [Fact]
    public async Task Frames_arrive_whole_however_the_stream_splits_and_joins_them()
    {
        using var peer = await Connect();
        var big = new byte[FrameHeader.MaxBodyLength];
        big[^1] = 7;
        byte[] stream = [.. Frame(10402, []), .. Frame(1, [1, 2, 3], status: 5), .. Frame(20000, [9])];

        foreach (var b in stream) await peer.SendAsync(new[] { b });
        await peer.SendAsync(stream.Concat(stream).Concat(Frame(10419, big)).ToArray());
        for (var round = 0; round < 3; round++)
        {
            Assert.Equal((10402, 0, 0), Next() is var empty ? (empty.CmdID, empty.ErrorCode, empty.bytesSize) : default);
            var reply = Next();
            Assert.Equal((1, 5, 3), (reply.CmdID, reply.ErrorCode, reply.bytesSize));
            Assert.Equal([1, 2, 3], reply.bytesData![..3]);
        }
        Assert.Equal(7, Next().bytesData![^1]);
    }

    [Theory]
    [InlineData(FrameHeader.MaxBodyLength + 1)]
    [InlineData(-1)]
    public async Task An_impossible_length_ends_the_connection(int length)
    {
        using var peer = await Connect();
        await peer.SendAsync(Frame(1, [], length: length));
        Expect(NetSocketTypes.SOCKET_CLOSE, "Success");
        Assert.False(client.Connected);
    }

    [Fact]
    public async Task A_frame_cut_off_by_the_server_does_not_spoil_the_next_connection()
    {
        using (var peer = await Connect()) await peer.SendAsync(Frame(1, new byte[50])[..40]);
        Expect(NetSocketTypes.SOCKET_CLOSE, "Success");
        Assert.False(client.SendData(TCPOutPacket.MakeTCPOutPacket(client.OutPacketPool, "ping", 0, false)));

        using var next = await Connect();
        await next.SendAsync(Frame(10400, [1]));
        Assert.Equal(10400, Next().CmdID);
    }

    [Fact]
    public async Task Messages_arrive_in_the_order_they_were_sent()
    {
        using var peer = await Connect();
        for (var i = 0; i < 50; i++)
            Assert.True(client.SendData(TCPOutPacket.MakeTCPOutPacket(client.OutPacketPool, "ping", i, false)));
        var received = new byte[50 * 17];
        for (var have = 0; have < received.Length;) have += await peer.ReceiveAsync(received.AsMemory(have), Stop);
        Assert.Equal("BAFC0000000000000000000004" + "70696E67", Convert.ToHexString(received[..17]));
        Assert.Equal(Enumerable.Range(0, 50), received.Chunk(17).Select(frame => (int)FrameHeader.ReadRequest(frame).Command));
    }

    [Fact]
    public async Task A_second_connection_is_refused_until_the_first_has_ended()
    {
        using var peer = await Connect();
        Assert.False(client.Connect("127.0.0.1", Port));
        client.Disconnect();
        using var next = await Connect();
        Assert.Equal(0, await peer.ReceiveAsync(new byte[1]));
    }

    [Fact]
    public async Task A_closed_port_fails_at_once_and_old_timers_leave_a_new_attempt_alone()
    {
        var port = Port;
        listener.Stop();
        foreach (var host in new[] { "127.0.0.1", "localhost" })
        {
            client.Connect(host, port);
            Expect(NetSocketTypes.SOCKET_CONN, "Connect Fail");
        }
        listener.Start();
        using var peer = await Connect("localhost");
        timers.Expire(0);
        timers.Expire(1);
        Assert.Empty(events);
        Assert.True(client.Connected);
    }

    [Fact]
    public async Task The_client_gives_up_on_a_server_that_says_nothing()
    {
        using var peer = await Connect();
        timers.Expire(0);
        Expect(NetSocketTypes.SOCKET_CONN, "Connect Fail");
        Assert.False(client.Connected);
        Assert.Equal(0, await peer.ReceiveAsync(new byte[1]));
    }

    /// <summary>Timers that expire when the test says so, even stopped ones: a real one may be on its way by then.</summary>
    sealed class HeldTimers : TimeProvider
    {
        readonly List<Action> callbacks = [];

        public void Expire(int which) => callbacks[which]();

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            callbacks.Add(() => callback(state));
            return base.CreateTimer(callback, state, Timeout.InfiniteTimeSpan, period);
        }
    }

    async Task<Socket> Connect(string host = "127.0.0.1")
    {
        Assert.True(client.Connect(host, Port));
        var peer = await listener.AcceptSocketAsync(Stop);
        Expect(NetSocketTypes.SOCKET_CONN, "Success");
        return peer;
    }

    SocketConnectEventArgs Next() => events.TryTake(out var e, 30_000, Stop) ? e : throw new TimeoutException();

    void Expect(NetSocketTypes what, string text)
    {
        var e = Next();
        Assert.Equal((what, text), ((NetSocketTypes)e.NetSocketType, e.Error));
    }

    static byte[] Frame(int command, IReadOnlyList<byte> body, short status = 0, int? length = null)
    {
        var head = new byte[FrameHeader.ReplyLength];
        new FrameHeader((short)command, length ?? body.Count, Status: status).WriteReply(head);
        return [.. head, .. body];
    }
}
